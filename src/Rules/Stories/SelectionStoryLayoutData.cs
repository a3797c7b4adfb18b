using System.Numerics;

namespace Vortan.Rules.Stories;

/// <summary>Where the panels of a map lie, and in which directions lines lead to them. Each layout has a file of its own.</summary>
public sealed class SelectionStoryLayoutData
{
    private int panel_master_id;
    private Vector2 panel_size,
        spacing;
    private List<Data> panel_data_ = [];

    public int PanelMasterId => panel_master_id;
    public Vector2 PanelSize => panel_size;
    public Vector2 Spacing => spacing;

    /// <summary>By the number of the panel.</summary>
    public List<Data> PanelData => panel_data_;

    /// <summary>The file of a layout.</summary>
    public static string BundleOf(int layoutId) => $"story/layout/layout_{layoutId:0000}";

    public void Setting(int id, Vector2 panelSize, Vector2 spacing, IEnumerable<Data> panelData) =>
        (panel_master_id, panel_size, this.spacing, panel_data_) = (id, panelSize, spacing, [.. panelData]);

    public sealed class Data
    {
        private List<Parent>? parents;

        /// <summary>Up and to the right.</summary>
        public Vector3 position;

        public List<Parent> Parents => parents ??= [];
    }

    public sealed class Parent
    {
        public int id = -1;

        /// <summary>A <see cref="MapDirection"/>.</summary>
        public int set_type = -1;
    }
}

/// <summary>Where a line leads from the panel before.</summary>
public enum MapDirection
{
    Up = 1,
    RightUp,
    RightDown,
    Down,
    LeftDown,
    LeftUp,
    Right,
    Left,
}
