/*
 * Dresses a fighter's model and keeps its look in step with the damage taken. The constructor
 * calls Dress first, which initializes the model, and then FeelBlows, which reads the accessories
 * from that model and subscribes to them. Dress builds one figure and derives a variant of it for
 * each model order of the form. When an accessory or the body breaks, the change is passed on to
 * the views of the fighter's other forms.
 */
using Vortan.Assets.Holders;
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

// What a fighter wears, and what blows do to it.
public sealed partial class FighterView
{
    /// <summary>A fighter who gets up in another form is larger.</summary>
    private const float FormSize = 1.1f;

    /// <summary>The bodies of all forms. One of them is visible.</summary>
    private IEnumerable<FighterView> Forms =>
        from form in chara.teamManager.charaList
        where form.charaIndex == chara.charaIndex && ring.ViewOf(form) is { } view && view != this
        select ring.ViewOf(form);

    /// <summary>A player's own fighter comes in what that player has chosen.</summary>
    private int Worn(UserData.UserUnit.AvatarInfo.CustomizeType part) =>
        Cast.Id == CharacterID.Ondri_01_9000 ? chara.teamManager.teamInfo.avatarPartsIds.ElementAtOrDefault((int)part) : 0;

    /// <summary>
    /// Worn gives 0 for casts other than Ondri_01_9000, and also when the team's list is too short
    /// for the part, so PaletteOf has to accept 0.
    /// </summary>
    internal int Palette =>
        chara.is1pColor ? HeroLook.PaletteOf(Worn(UserData.UserUnit.AvatarInfo.CustomizeType.Costume)) : FigureModel.OppositePalette;

    /// <summary>The clothes that the player has chosen.</summary>
    internal FigureModel? ChosenAccessory { get; private set; }

    private void Dress()
    {
        var isOther = Cast.FormId > 0;
        var data = chara.battleCharaData;
        // Both times are passed as functions, so the model gets the value of the moment. Delta is
        // the fighter's own time and 0 while its kelvoEngine is disabled.
        Model.SetDeltaTimeDelegate(() => Delta);
        Model.battleDeltaTime = () => ring.Delta;
        Model.PlayEffect = (effect, at, carrier) =>
        {
            if (!chara.field.battle.isRestoring)
                ring.Effects.Play(effect, Color, at.Position, at.Rotation, carrier?.Owner);
        };
        Model.afterImage = Thing(data.afterImage);
        Model.onIsCharaActionInProgress = () => chara.isActionInProgress;
        var figure = ModelOrderData.FormOf(Cast.Model, data.accesory, Thing(data.accesory?.thing));
        // ChosenAccessory is set only if the holder finds something; otherwise it stays null and
        // the figure is unchanged.
        if (
            AssetHolderRoot.Instance.characterModelHolder.GetAccessory(Worn(UserData.UserUnit.AvatarInfo.CustomizeType.Accessar2)) is
            { } worn
        )
            figure = figure.Wearing(ChosenAccessory = worn);
        if (data.isPolished)
            figure = figure.Polished(data.turnsToBronze ? Cast.Model : null);
        // Each form gets its own copy of the figure. A shade has the opposite palette as its only
        // one. The enlarging initializer stands after those of the data, so the base node ends at
        // 1.1 if they run in order.
        Model.Initialize(
            new([
                .. data.formModelOrder.Select(form =>
                    figure with
                    {
                        formCondition = form.formCondition,
                        colorTableList = form.isShade ? new([Cast.Model.Palettes[FigureModel.OppositePalette]]) : figure.colorTableList,
                        auraModelList = isOther || form.isShade ? ring.Effects.GetModel("FormAura", Color) : null,
                        initializers = isOther
                            ?
                            [
                                .. data.initializers,
                                new SetNodeInitialPose(CharacterNode.Id.b_C_Base, new(default, Quaternion.Identity, new(FormSize))),
                            ]
                            : data.initializers,
                    }
                ),
            ]),
            Palette,
            chara.charaMaster.miasma_type
        );
        Glow();

        static FigureModel? Thing(string? name) => name is null or "" ? null : AssetHolderRoot.Instance.characterModelHolder.GetThing(name);
    }

    /// <summary>Ghosts, and fighters who got up in another form.</summary>
    private bool HasAura => Cast.FormId > 0 || chara.charaMaster.miasma_type > 0;

    /// <summary>A fighter with an aura glows, also after an action has covered it with flames.</summary>
    internal void Glow()
    {
        // Without an aura nothing happens, so callers needn't check.
        if (HasAura)
            Model.SetAuraMaterialShaderParam(
                true,
                true,
                Color,
                Color.Lerp(Color, Color.White, .6f),
                0,
                0,
                5,
                .5f,
                0,
                1.4f,
                1.25f,
                .45f,
                .9f,
                .55f
            );
    }

    private void FeelBlows()
    {
        foreach (var accesory in Model.accesories)
        {
            chara.onReceivedDamage += accesory.OnReceiveDamage;
            // Forms is queried anew at each event, so views created after this one are found too.
            // It leaves out this view, where the accessory has already played.
            accesory.onPlay += played =>
            {
                foreach (var form in Forms)
                    form.Model.PlayAccesories(played.Owner.Name);
            };
        }
        // Only the breaking of the body is skipped here; the accessories above are already
        // connected.
        if (chara.battleCharaData.body is not { } function || Cast.Model.BrokenBody == null)
            return;
        var body = Body.Add(new FunctionableBody(function));
        chara.field.battle.abilityMediator.onReceiveTrigger += (trigger, sender) =>
        {
            // The mediator belongs to the whole battle, so triggers of other senders must be
            // filtered out.
            if (trigger == AbilityTrigger.ReceiveDamage && sender == chara)
                body.OnReceiveDamage(chara.teamManager.OpponentTeam.status.currentConditionFlag);
        };
        body.onPlay += () =>
        {
            // Only the sound is left out while restoring. The other forms still switch to the
            // broken body, or they would appear intact later.
            if (!chara.field.battle.isRestoring)
                Sounds.PlayUniqueSound(function.uniqueSoundID);
            foreach (var form in Forms)
                form.Model.SwitchBodyModel(FunctionableBody.BrokenModel);
        };
    }
}
