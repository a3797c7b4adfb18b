using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The fighter, the form, the body, and whose special arts these are.</summary>
/// <param name="Body">The form whose body is shown.</param>
/// <param name="Lender">The owner of borrowed special arts; 0 for none.</param>
/// <param name="SpecialName">The text that names the special arts; -1 for the usual one.</param>
public readonly record struct CastKey(int Id, int Form, int Body, int Lender, Clothes Clothes, int SpecialName = -1);

/// <summary>One fighter as shown in a battle.</summary>
/// <param name="FormId">0 for the first form.</param>
/// <param name="Attribute">Gives the fighter's colours and sign. Null for a fighter without a wind.</param>
public sealed record BattleCast(
    int Id,
    int FormId,
    string Name,
    string? Attribute,
    BattleCharacterData Data,
    FigureModel Model,
    IReadOnlyList<MotionClip> Clips
)
{
    public required IReadOnlyList<CameraClip> Cameras { get; init; }

    /// <summary>The owner of borrowed special arts, whose movements are used, too.</summary>
    public BattleCast? Lender { get; private init; }
    public required Sprite Portrait { get; init; }

    /// <summary>The number of the fighter's build.</summary>
    public required int Size { get; init; }

    /// <summary>By the kind of their cards: strike, shot, special, extra, ultimate, awakening.</summary>
    public required IReadOnlyList<string> ArtsNames { get; init; }

    /// <summary>Empty for fighters without one.</summary>
    public static string AbilityOf(World world, int id) =>
        Master.ability_master.GetData(id) is { } ability ? Words.Of(world, Kind.ABILITY_NAME, ability.ability_name_id) : "";

    public static CastKey KeyOf(FighterSheet sheet) =>
        new(sheet.character_id, sheet.form_id, sheet.body_form_id, sheet.artsLender, sheet.clothes, sheet.specialArts.nameId);

    /// <summary>By the name that actions use.</summary>
    public CameraClip? FindCamera(string name)
    {
        foreach (var movement in Cameras)
            if (movement.Name == name)
                return movement;
        return null;
    }

    /// <summary>Null while data of the fighter, or of the owner of borrowed arts, are missing.</summary>
    public static BattleCast? Find(World world, CastKey key)
    {
        if (Find(world, key.Id, key.Body, key.Clothes) is not { } own)
            return null;
        own = own with { FormId = key.Form };
        if (key.SpecialName >= 0)
            own = own with
            {
                ArtsNames =
                [
                    .. own.ArtsNames.Select(
                        (name, kind) => kind == (int)ArtsType.Special ? Words.Of(world, Kind.ARTS_NAME, key.SpecialName) : name
                    ),
                ],
            };
        if (key.Lender <= 0)
            return own;
        if (Find(world, key.Lender, formId: 0, clothes: default) is not { } other)
            return null;
        // Movements contain the hip height of their own fighter.
        var size = Hips(own) / Hips(other);
        return own with
        {
            Lender = other,
            Data = own.Data.WithArtsOf(other.Data),
            Clips = [.. own.Clips, .. other.Clips.Select(clip => clip.For(LentArts.NameOf(clip.Name), size))],
            Cameras = [.. own.Cameras, .. other.Cameras.Select(static clip => clip.Named(LentArts.NameOf(clip.Name)))],
        };

        static float Hips(BattleCast cast) => cast.Clips.First(static clip => clip.Name == "Idle").Hips(0).Y;
    }

    private static BattleCast? Find(World world, int characterId, int formId, Clothes clothes)
    {
        var battle = AssetHolderRoot.Instance.battleHolder;
        var bodies = AssetHolderRoot.Instance.characterModelHolder;
        if (
            OriginalMasterCharacter.Get_property_master(characterId) is not { } row
            || battle.GetAsset(characterId, formId) is not { } data
            || data.LoadDocument().GetRootObject() == null
            || battle.GetPortrait(characterId, formId, clothes) is not { } portrait
            || bodies.GetModel(characterId, formId, clothes) is not { } model
            || bodies.GetMotions(characterId, formId, clothes) is not { } motions
        )
            return null;
        var spec = OriginalMasterCharacter.Get_character_spec_master(characterId);
        int[] arts =
            spec == null
                ? []
                :
                [
                    spec.strike_arts_spec_id,
                    spec.shot_arts_spec_id,
                    spec.special_arts_spec_id,
                    spec.extra_arts_spec_id,
                    spec.ultimate_arts_spec_id,
                    spec.ultimate_arts_spec_id,
                ];
        return new BattleCast(
            characterId,
            formId,
            Words.Of(world, Kind.CHARACTER_NAME, row.character_standard_name_id),
            Emblem.Attribute(row.character_attribute_id).Name,
            data,
            model,
            motions.Clips
        )
        {
            Cameras = battle.GetCameras(characterId, formId)?.Clips ?? [],
            Portrait = portrait,
            Size = row.character_size,
            ArtsNames =
            [
                .. arts.Select(id => Words.Of(world, Kind.ARTS_NAME, Master.character_arts_spec_master.GetData(id)?.arts_name_id ?? -1)),
            ],
        };
    }
}
