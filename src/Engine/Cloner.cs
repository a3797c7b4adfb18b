/*
 * Duplicates a scene object with its children and components in passes whose order matters.
 * CopyTree makes empty component twins and enters each model with its twin in the copies map;
 * CopyFields then fills the twins, while Copy decides for each value whether to look up a twin,
 * duplicate or share it. Only after that are the twins attached to their new objects. Each call
 * has its own map, so two clones of one model do not mix.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vortan.Engine;

/// <summary>Plain data of a component that belongs to it alone and is copied with it, for example a record of widgets.</summary>
public interface IOwnedData;

/// <summary>Copies an object tree field by field and leads references among the copied things to their copies.</summary>
internal sealed class Cloner
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> fieldsOf = new();
    private readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);

    public static SceneObject Clone(SceneObject model, SceneObject? parent)
    {
        var cloner = new Cloner();
        var components = new List<(SceneObject Owner, Component Copy)>();
        var root = cloner.CopyTree(model, parent, components);
        // Works on a snapshot, because CopyFields enters further pairs in the map and a dictionary
        // must not grow while it is enumerated.
        foreach (var (from, to) in cloner.copies.ToArray())
            if (from is Component)
                cloner.CopyFields(from, to);
        // The field copy also filled in the twin's owner, and Attach throws when one is set, so
        // Detach has to come before Add.
        foreach (var (owner, copy) in components)
        {
            copy.Detach();
            owner.Add(copy);
        }
        // Copies are switched on last, when all references are in place.
        root.Active = model.Active;
        return root;
    }

    private SceneObject CopyTree(SceneObject model, SceneObject? parent, List<(SceneObject, Component)> components)
    {
        var transform = (Transform)RuntimeHelpers.GetUninitializedObject(model.Transform.GetType());
        // Values go over as they are, not through Copy: what a transform refers to is shared with
        // the model's.
        foreach (var field in Fields(transform.GetType()))
            field.SetValue(transform, field.GetValue(model.Transform));
        var copy = new SceneObject(model.Name, parent, transform) { Layer = model.Layer };
        // The map is still empty for the root alone, so the root stays off while children take
        // their model's state. No component becomes active before Clone switches the root on.
        copy.Active = parent != null && model.Active && copies.Count > 0;
        copies[model] = copy;
        copies[model.Transform] = transform;
        foreach (var component in model.Components)
        {
            var twin = (Component)RuntimeHelpers.GetUninitializedObject(component.GetType());
            copies[component] = twin;
            components.Add((copy, twin));
        }
        foreach (var child in model.Children)
            CopyTree(child, copy, components);
        return copy;
    }

    private void CopyFields(object from, object to)
    {
        foreach (var field in Fields(from.GetType()))
            field.SetValue(to, Copy(field.GetValue(from)));
    }

    private object? Copy(object? value)
    {
        if (value is null or string)
            return value;
        // Looked up before anything is duplicated: two fields that share one list share one copy,
        // and cycles end here.
        if (copies.TryGetValue(value, out var known))
            return known;
        var type = value.GetType();
        if (type.IsPrimitive || type.IsEnum)
            return value;
        switch (value)
        {
            // A handler bound to a copied component is bound to its twin. Several handlers are
            // taken apart, since each has its own target.
            case Delegate handler:
                return handler.HasSingleTarget
                    ? Delegate.CreateDelegate(type, Copy(handler.Target), handler.Method)
                    : Delegate.Combine(handler.GetInvocationList().Select(h => (Delegate?)Copy(h)).ToArray());
            case Array { Rank: 1 } array:
                var items = (Array)array.Clone();
                // Entered before the elements are copied, so an array that contains itself does
                // not recurse forever.
                copies[value] = items;
                if (!type.GetElementType()!.IsPrimitive)
                    for (var i = 0; i < items.Length; i++)
                        items.SetValue(Copy(items.GetValue(i)), i);
                return items;
        }
        // Everything else is shared with the model. Closures count as owned because they carry
        // captured references, and so do structs with a reference directly among their fields.
        var isOwned =
            value is IOwnedData
            || type.IsDefined(typeof(CompilerGeneratedAttribute))
            || (value is IList or IDictionary && type.Namespace == "System.Collections.Generic")
            || (type.IsValueType && Fields(type).Any(static f => !f.FieldType.IsValueType));
        if (!isOwned)
            return value;
        var twin = RuntimeHelpers.GetUninitializedObject(type);
        // A boxed struct is a new object at each read, so an entry for it would never be found
        // again.
        if (!type.IsValueType)
            copies[value] = twin;
        CopyFields(value, twin);
        return twin;
    }

    private static FieldInfo[] Fields(Type type) =>
        fieldsOf.GetOrAdd(
            type,
            static t =>
            {
                var fields = new List<FieldInfo>();
                // Reflection on a derived type leaves out the private fields of its bases, so each
                // level is asked for its own.
                for (var at = t; at != null && at != typeof(object); at = at.BaseType)
                    fields.AddRange(
                        at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                    );
                return [.. fields];
            }
        );
}
