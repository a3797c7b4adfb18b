namespace Vortan.Engine.Drawing;

/// <summary>
/// Shows copies of templates, and uses a copy again for the same template and owner when it has ended: a fight builds no
/// objects. The number of a copy stays valid while it is shown.
/// </summary>
/// <typeparam name="T">The parts of a copy that callbacks get.</typeparam>
public sealed class TemplateInstanceGenerator<T> : Component
    where T : class
{
    public delegate void Change(SceneObject instance, T[] components);
    public delegate bool Question(SceneObject instance, T[] components);

    private readonly List<TemplateInstanceWithId> templateInstanceMap = [];

    /// <param name="onUpdate">Asked in each frame whether the copy continues; without it, the copy stays until it is ended.</param>
    /// <param name="onWaitTerminate">Asked in each frame after its end whether it can vanish, for example when its last spark is out.</param>
    public SceneObject GenerateTemplateInstance(
        SceneObject templateObject,
        object? owner,
        Vector3 pos,
        Quaternion rot,
        SceneObject? parent = null,
        Change? onActivate = null,
        Question? onUpdate = null,
        Change? onDeactivate = null,
        Question? onWaitTerminate = null,
        int customId = -1
    )
    {
        var slot =
            templateInstanceMap.Find(slot => slot.Template == templateObject && slot.Owner == owner && slot.IsPooled)
            ?? Register(new(templateObject, templateObject.Clone(Owner), owner));
        (slot.CustomId, slot.OnUpdate, slot.OnDeactivate, slot.OnWaitTerminate, slot.IsTerminating) = (
            customId,
            onUpdate,
            onDeactivate,
            onWaitTerminate,
            false
        );
        var instance = slot.Instance;
        instance.SetParent(parent ?? Owner);
        (instance.Transform.Position, instance.Transform.Rotation) = (pos, rot);
        SetVisibility(slot, true);
        instance.Active = true;
        onActivate?.Invoke(instance, slot.Components);
        return instance;
    }

    /// <summary>-1 for what is no copy of this generator.</summary>
    public int GetInstanceId(SceneObject? instance) => templateInstanceMap.FindIndex(slot => slot.Instance == instance);

    public void TerminateByInstanceId(int instanceId)
    {
        if (Find(instanceId) is { } slot)
            Terminate(slot);
    }

    public void TerminateByCustomId(int customId, object? owner)
    {
        foreach (var slot in FindByCustomId(customId, owner))
            Terminate(slot);
    }

    /// <summary>All copies of an owner that are in use.</summary>
    public IEnumerable<SceneObject> FindByOwner(object owner) =>
        templateInstanceMap.Where(slot => slot.IsUsed && slot.Owner == owner).Select(static slot => slot.Instance);

    public void SetVisibilityByOwner(object owner, bool visibility)
    {
        foreach (var slot in templateInstanceMap.Where(slot => slot.IsUsed && slot.Owner == owner))
            SetVisibility(slot, visibility);
    }

    protected internal override void OnUpdate()
    {
        for (var i = 0; i < templateInstanceMap.Count; i++)
        {
            var slot = templateInstanceMap[i];
            if (!slot.IsUsed)
                continue;
            if (slot.IsTerminating)
                Vanish(slot);
            else if (slot.OnUpdate?.Invoke(slot.Instance, slot.Components) == false)
                Terminate(slot);
        }
    }

    private TemplateInstanceWithId Register(TemplateInstanceWithId slot)
    {
        // A copy that went with its parent leaves its place to the next one.
        var free = templateInstanceMap.FindIndex(static slot => !slot.Instance.IsAlive);
        if (free < 0)
            templateInstanceMap.Add(slot);
        else
            templateInstanceMap[free] = slot;
        return slot;
    }

    private TemplateInstanceWithId? Find(int instanceId) =>
        instanceId >= 0 && instanceId < templateInstanceMap.Count && templateInstanceMap[instanceId] is { IsUsed: true } slot ? slot : null;

    private IEnumerable<TemplateInstanceWithId> FindByCustomId(int customId, object? owner) =>
        templateInstanceMap.Where(slot => slot.IsUsed && slot.CustomId == customId && slot.Owner == owner);

    private void Terminate(TemplateInstanceWithId slot)
    {
        if (slot.IsTerminating)
            return;
        slot.IsTerminating = true;
        slot.OnDeactivate?.Invoke(slot.Instance, slot.Components);
        Vanish(slot);
    }

    private void Vanish(TemplateInstanceWithId slot)
    {
        // Hidden effects stand still, and so would their end.
        if (slot.IsVisible && slot.OnWaitTerminate?.Invoke(slot.Instance, slot.Components) == false)
            return;
        slot.Instance.Active = false;
        slot.Instance.SetParent(Owner);
    }

    private static void SetVisibility(TemplateInstanceWithId slot, bool visibility)
    {
        foreach (var renderer in slot.Renderers)
            renderer.Enabled = visibility;
    }

    private sealed class TemplateInstanceWithId(SceneObject template, SceneObject instance, object? owner)
    {
        public readonly SceneObject Template = template,
            Instance = instance;
        public readonly object? Owner = owner;
        public readonly T[] Components = [.. instance.AllInChildren<T>(inactive: true)];
        public readonly Renderer[] Renderers = [.. instance.AllInChildren<Renderer>(inactive: true)];
        public int CustomId;
        public Question? OnUpdate,
            OnWaitTerminate;
        public Change? OnDeactivate;
        public bool IsTerminating;

        public bool IsVisible => Array.Exists(Renderers, static renderer => renderer.Enabled);
        public bool IsUsed => Instance is { IsAlive: true, Active: true };
        public bool IsPooled => Instance is { IsAlive: true, Active: false };
    }
}
