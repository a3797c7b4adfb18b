namespace Vortan.Rules.Master;

/// <summary>Kinds of sets of missions, as <c>mission_set_master.mission_type</c> names them.</summary>
public enum MissionType
{
    Beginner,
    Normal,
    Event,
    Daily,
    Weekly,
    MissionPlan,
}
