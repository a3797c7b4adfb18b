/*
 * Lists fighters in a dialog, either those popular in an event or those that a stage makes
 * stronger. Setting chooses the kind and the story before Load and Show run. For popular fighters
 * Load asks the server unless a fresh answer is known, and Keep puts the reply into the player's
 * data, from where Show reads it. For the other kind nothing is requested, as the list is worked
 * out from the stage.
 */
using Vortan.Api;
using Vortan.Battle.Setting;

namespace Vortan.Game.Stories;

/// <summary>Popular fighters of an event, or those that one of its stages makes stronger.</summary>
public sealed class SpecialFeatureDialog(BoxFrame frame) : BoxDialog(frame)
{
    public enum Category
    {
        Triend,
        SpecialFeature,
    }

    /// <summary>The server's answer when no fighters were popular.</summary>
    internal const int NothingKnown = 18600;

    /// <summary>
    /// One row of the list. Words is empty for popular fighters and tells the boost for the others.
    /// </summary>
    private sealed record Suggestion(int Fighter, string Words, Category Category);

    private Category category;
    private StoryFunction.Number? number;

    private ThingList<Suggestion> list = null!;

    /// <summary>
    /// Null if this event was never asked about. Load, Keep and Popular share this lookup, so they
    /// all mean the same record.
    /// </summary>
    private static UserData.FamousCharacterData.FamousRequestData? KnownOf(int group) =>
        Player.FamousCharacter.FamousDataList.Find(known => known.type == (int)StoryType.Event && known.groupId == group);

    public void Setting(Category shown, StoryFunction.Number about)
    {
        category = shown;
        number = about;
    }

    [Screen("SpecialFeatureDialog")]
    private static SceneObject View(UiKit ui)
    {
        var list = ui.Rows<Suggestion>(
            static (one, row) =>
                row.Show(Words.Of(row.World, Kind.CHARACTER_NAME, one.Fighter), one.Words)
                    .Tag(Words.Of(row.World, one.Category == Category.Triend ? Texts.Str.Popular : Texts.Str.Stronger), isGood: true)
                    .Note(Master.character_property_master.GetData(one.Fighter)?.character_card_number ?? "")
                    .Picture(icon => icon.ShowFace(one.Fighter)),
            width: BoxDialogs.Inner
        );
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        // The title given here is only the first one; Show sets it again by category.
        return ui.Box(Texts.Str.PopularInVersus, frame => new SpecialFeatureDialog(frame) { list = list, buttons = [close] }, list, close);
    }

    protected override IEnumerator Load()
    {
        // Nothing is requested for stronger fighters, without a number, or while the known answer
        // is fresh.
        if (category != Category.Triend || number is not { } about || IsFresh(KnownOf(about.partId)))
            yield break;
        // Only an answer reaches Keep, so a refusal leaves the known data as they were. The last
        // callback returns false for NothingKnown and true for other refusals.
        yield return Server.Request(
            new GetFamousCharacterRequest(0, (int)StoryType.Event, about.partId),
            answer => Keep(about.partId, answer),
            static refused => refused.ResultStatus != NothingKnown
        );
    }

    protected override void Show()
    {
        var isPopular = category == Category.Triend;
        Title = Words.Of(World, isPopular ? Texts.Str.PopularInVersus : Texts.Str.StrongerHere);
        list.Show(isPopular ? Popular() : Helped(), Words.Of(World, isPopular ? Texts.Str.NoneHereYet : Texts.Str.NoneStronger));
    }

    /// <summary>Taste changes by the hour.</summary>
    private static bool IsFresh(UserData.FamousCharacterData.FamousRequestData? known)
    {
        // No record, or one without a time, counts as stale.
        if (known is not { timeStamp: > 0 })
            return false;
        var (asked, now) = (TimeFunction.FromUnixTime(known.timeStamp), TimeFunction.NowDateTime);
        // An answer holds until the clock hour changes: asked at 10:50, it is stale at 11:00. The
        // test for a day is needed because the hour alone would match again a week later.
        return now - asked < TimeSpan.FromDays(1) && now.Hour == asked.Hour;
    }

    private static void Keep(int group, GetFamousCharacterResponse answer)
    {
        var now = TimeFunction.NowUnixTime;
        // Updates the record in place if there is one. KnownOf returns the first match, so a
        // second record for the group would never be read.
        if (KnownOf(group) is { } known)
            known.UpdateData((int)StoryType.Event, group, now, answer);
        else
            Player.FamousCharacter.AddFamousRequestData((int)StoryType.Event, group, now, answer);
    }

    /// <summary>
    /// Without a number the group is -1. If no record or no answer is found, the list is empty and
    /// Show's words for that case appear.
    /// </summary>
    private IEnumerable<Suggestion> Popular() =>
        (KnownOf(number?.partId ?? -1)?.famousCharaResponse?.CharacterIdList ?? []).Select(static id => new Suggestion(
            id,
            "",
            Category.Triend
        ));

    /// <summary>
    /// Boosts whose ability has no master data are dropped before their words are made.
    /// </summary>
    private IEnumerable<Suggestion> Helped() =>
        number == null
            ? []
            : StageFavour
                .OfStory(StoryFunction.Mine.GetStoryMasterId(number))
                .Where(static favour => Master.ability_master.GetData(favour.Ability.abilityId) != null)
                .Select(favour => new Suggestion(favour.Fighter, FavourWords.Of(World, favour), Category.SpecialFeature));
}
