/*
 * Checks how StoredFields turns an object's fields into JSON and back, and how CloneHelper copies
 * an object graph. Save gathers the cases a stored type can hold: an inherited protected field, a
 * private one, an enum, collections, a struct, an auto-property, and members that must stay out.
 * Node does the same for cloning, with references that lead back to their owner.
 */
using System.Text.Json;
using Vortan.Core;

namespace Vortan.Tests;

public class StoredFieldsTests
{
    private enum Mode
    {
        Off,
        On,
    }

    private class Basis
    {
        protected long _stamp = 7;
    }

    private sealed class Part
    {
        public int id;
        public string text = "";
    }

    private struct Point
    {
        public float x,
            y;
    }

    private sealed class Save : Basis
    {
        private string secret_ = "s";
        public Mode mode = Mode.On;
        public List<Part> parts = [];
        public int[] numbers = [1, 2];
        public Dictionary<string, Part> named = [];
        public Point point;
        public int Level { get; set; } = 3;

        [NonSerialized]
        public int working = 9;
        public Action? changed;

        /// <summary>
        /// Secret and Stamp have no storage of their own, so the JSON shows only secret_ and
        /// _stamp.
        /// </summary>
        public string Secret
        {
            get => secret_;
            set => secret_ = value;
        }
        public long Stamp
        {
            get => _stamp;
            set => _stamp = value;
        }
    }

    [Fact]
    public void FieldsAreStoredByNameInOrderOfDeclaration()
    {
        var save = new Save
        {
            parts = [new Part { id = 1, text = "é\"" }],
            point = new Point { x = 0.1f, y = 0 },
            changed = () => { },
        };
        // _stamp leads because fields of the base class come first. Level is stored under its
        // property name, while working and changed are left out.
        var json = StoredFields.ToJson(save);
        Assert.Equal(
            """{"_stamp":7,"secret_":"s","mode":1,"parts":[{"id":1,"text":"é\""}],"numbers":[1,2],"named":{},"point":{"x":0.1,"y":0},"Level":3}""",
            json
        );
        Assert.Equal(json, StoredFields.ToJson(StoredFields.FromJson<Save>(json)));
    }

    [Fact]
    public void MissingKeysKeepTheirDefaultsAndStrangeOnesAreIgnored()
    {
        var save = StoredFields.FromJson<Save>(
            """{ "secret_": null, "parts": [null, {"id": 2}], "numbers": [5], "unknown": {"a": []}, "Level": 8 }"""
        );
        // A null leaves the text at "s", and numbers becomes [5] instead of growing to [1, 2, 5].
        Assert.Equal(("s", Mode.On, 8, 7L), (save.Secret, save.mode, save.Level, save.Stamp));
        Assert.Equal([5], save.numbers);
        // An empty entry would end the program wherever the list is read.
        Assert.Equal(2, save.parts.Single().id);
    }

    [Fact]
    public void ATextThatDoesNotFitChangesNothing()
    {
        var save = new Save { Secret = "kept", working = 4 };
        // secret_ stands before the value that does not fit, so writing fields while still reading
        // would be noticed here.
        Assert.Throws<JsonException>(() => StoredFields.Fill(save, """{"secret_":"new","numbers":"many"}"""));
        Assert.Throws<JsonException>(() => StoredFields.Fill(save, """{"secret_":"new","""));
        Assert.Equal("kept", save.Secret);
        StoredFields.Fill(save, """{"secret_":"new"}""");
        Assert.Equal(("new", 4), (save.Secret, save.working));
    }

    private sealed class Node
    {
        public Node? next;
        public object? other;
        public Dictionary<string, Node> map = [];
        public Point[] points = [];

        [NonSerialized]
        public string? cache = "c";
    }

    [Fact]
    public void ACloneHasTheSameShapeAndNoSharedParts()
    {
        var a = new Node { points = [new Point { x = 2 }] };
        a.next = new Node { next = a, other = new[] { a, null } };
        a.map["self"] = a;

        var b = CloneHelper.CloneDeep(a);

        Assert.NotSame(a, b);
        Assert.Same(b, b.next!.next);
        Assert.Same(b, ((Node?[])b.next.other!)[0]);
        Assert.Same(b, b.map["self"]);
        // The copy has neither the value of a nor the "c" of the initializer.
        Assert.Null(b.cache);
        b.points[0].x = 5;
        Assert.Equal(2, a.points[0].x);
    }
}
