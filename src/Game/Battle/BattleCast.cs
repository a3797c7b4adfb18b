using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>One fighter as a battle shows him.</summary>
/// <param name="FormId">0 for the one in which everybody knows him.</param>
/// <param name="Attribute">Names his colours and his sign.</param>
public sealed record BattleCast(int Id, int FormId, string Name, string Attribute, BattleCharacterData Data, FigureModel Model,
    IReadOnlyList<MotionClip> Clips)
{
    public required IReadOnlyList<CameraClip> Cameras { get; init; }
    public required Sprite Portrait { get; init; }
    /// <summary>The number of his build.</summary>
    public required int Size { get; init; }
    /// <summary>By the kind of their cards: strike, shot, special, extra, ultimate.</summary>
    public required IReadOnlyList<string> ArtsNames { get; init; }

    /// <summary>Empty for somebody without one.</summary>
    public static string AbilityOf(World world, int id) =>
        DataBaseRoot.Original.ability_master.GetData(id) is { } ability ? Words.Of(world, Kind.ABILITY_NAME, ability.ability_name_id) : "";

    public static (int Id, int Form) KeyOf(FighterSheet sheet) => (sheet.character_id, sheet.form_id);

    /// <summary>Null as long as the holders lack something of him.</summary>
    public static BattleCast? Find(World world, int characterId, int formId)
    {
        var battle = AssetHolderRoot.Instance.battleHolder;
        var bodies = AssetHolderRoot.Instance.characterModelHolder;
        if (OriginalMasterCharacter.Get_property_master(characterId) is not { } row || battle.GetAsset(characterId, formId) is not { } data
            || data.LoadDocument().GetRootObject() == null || battle.GetPortrait(characterId, formId) is not { } portrait
            || bodies.GetModel(characterId, formId) is not { } model || bodies.GetMotions(characterId, formId) is not { } motions) return null;
        var spec = OriginalMasterCharacter.Get_character_spec_master(characterId);
        int[] arts = spec == null ? [] : [spec.strike_arts_spec_id, spec.shot_arts_spec_id, spec.special_arts_spec_id, spec.extra_arts_spec_id, spec.ultimate_arts_spec_id];
        return new BattleCast(characterId, formId, Words.Of(world, Kind.CHARACTER_NAME, row.character_standard_name_id),
            Emblem.Attribute(row.character_attribute_id).Name!, data, model, motions.Clips)
        {
            Cameras = battle.GetCameras(characterId, formId)?.Clips ?? [], Portrait = portrait, Size = row.character_size,
            ArtsNames = [.. arts.Select(id => Words.Of(world, Kind.ARTS_NAME, DataBaseRoot.Original.character_arts_spec_master.GetData(id)?.arts_name_id ?? -1))],
        };
    }
}
