namespace Vortan.Game.Widgets;

/// <summary>Sounds that widgets make by themselves, as cues of the interface's sheet.</summary>
public static class SystemSound
{
    public const int sys_scroll_side = 41,
        sys_result_pve_exp = 552,
        sys_result_pve_levelup = 553,
        sys_result_pve_get = 554;
}
