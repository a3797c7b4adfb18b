/*
 * Checks that the game's content holds together: tables, maps, rewards, fighters, translations and
 * notices. Most tests gather what is referred to or promised and expect nothing to be left over
 * once what exists is taken away. The two linters, ContentLint and FightLint, are each tested
 * twice: on the content as it is, where they must find nothing, and on content damaged within the
 * test, where they must name the damage. The second run shows that an empty answer is not just a
 * linter that sees nothing. The text tests compare languages line by line, by kind and id.
 */
using System.Text.Json;
using System.Text.RegularExpressions;
using Vortan.Assets.Bundles;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.News;
using Vortan.Content.Pack;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Drawing;
using Vortan.Rules;
using Vortan.Rules.Master;
using Vortan.Tests.Lint;
using Keys = Vortan.Battle.Actions.Keys;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Tests;

public partial class WorldTests
{
    [Fact]
    public void EverythingThatTablesReferToExists()
    {
        var pack = new ContentPack();
        // Joined by line breaks, the whole list of gaps becomes the failure message, so one run
        // shows all that the linter found.
        var missing = string.Join('\n', ContentLint.Check(pack.Master, pack.Pictures));
        Assert.True(missing == "", missing);
    }

    /// <summary>Lines are drawn straight or aslant, from one panel exactly to the next, and names below the panels need room.</summary>
    [Fact]
    public void RoadsOfMapsLeadFromPanelToPanel()
    {
        var master = new ContentPack().Master;
        Assert.All(
            Stories.Layouts,
            layout =>
            {
                var panels = layout.PanelData;
                // The layout in code and its table in the master data must have the same number of
                // panels; a layout without a table fails here too.
                Assert.Equal(master.story_event_map_layout.GetData(layout.PanelMasterId)!.table.Count, panels.Count);
                foreach (var panel in panels)
                foreach (var before in panel.Parents)
                {
                    // A parent's id serves as an index into the panels, so ids have to agree with
                    // positions in the list.
                    var way = panel.position - panels[before.id].position;
                    // A way of (0, 2) or (3, -3) passes, while (2, 1) would be neither straight
                    // nor diagonal and fails.
                    Assert.True(way.X == 0 || way.Y == 0 || Math.Abs(way.X) == Math.Abs(way.Y), $"{layout.PanelMasterId}: {way}");
                }
                // A panel lying exactly on its parent gives the way (0, 0), which passes the check
                // above, so shared positions are ruled out separately.
                Assert.Distinct(panels.Select(static panel => panel.position));
            }
        );
    }

    [Fact]
    public void EveryKindOfEquipmentComesFromSomewhere()
    {
        var master = new ContentPack().Master;
        // A piece has a source if item_get_correlation lists it as equipment or if a blueprint
        // makes it. Blueprints count only with show_flag 1.
        HashSet<int> found =
        [
            .. master
                .item_get_correlation.data.Where(static row => row.item_category == (int)ItemCategory.Type.EQUIPMENT)
                .Select(static row => row.item_id),
            .. master
                .super_equipment_blueprint.data.Where(static plan => plan.show_flag == 1)
                .Select(static plan => plan.super_equipment_item_id),
        ];
        // What remains are the ids of equipment without any source, so a failure names them.
        Assert.Empty(master.item_equipment.data.Select(static kind => kind.item_id).Except(found));
    }

    /// <summary>The equipment book begins with what the first episode drops, easy and hard; its other order begins with all plain pieces.</summary>
    [Fact]
    public void TheEquipmentBookFollowsTheStory()
    {
        var pieces = new ContentPack().Master.item_equipment.data.OrderBy(static kind => kind.sort_id).ToArray();
        // For episode 0, the drops of difficulties 0 to 3 must be the first four pieces by
        // sort_id, in that order.
        Assert.Equal(
            [.. Enumerable.Range(0, 4).Select(static difficulty => Equipment.DropOf(0, difficulty))],
            pieces[..4].Select(static kind => kind.item_id)
        );
        // Read from the far end, the book must start with at least five pieces of rarity above 3;
        // pieces further in are not checked.
        Assert.All(pieces[^5..], static kind => Assert.True(kind.rarity > 3));
    }

    /// <summary>Players wear these pieces. New wearers may be allowed, and the former ones stay.</summary>
    [Theory]
    [InlineData(5, Home.Quarry, 0)]
    [InlineData(7, Home.Gate, 3)]
    [InlineData(22, Home.Harbour, 0)]
    [InlineData(24, Home.Meadow, 0)]
    [InlineData(26, Home.Harbour, 2)]
    public void WhatIsWornStillFits(int piece, Home home, int stars)
    {
        var kind = new ContentPack().Master.item_equipment.GetData(piece)!;
        // The wearer has exactly the level that the piece asks for, so a row needs to state only
        // the home and the stars.
        Assert.True(WearCondition.Allows(kind, new(1, kind.cond_level, stars, [(int)home])));
    }

    /// <summary>Titles, words of praise and the things that make room stand in lists of their own: none may stay out of reach.</summary>
    [Fact]
    public void WhatListsPromiseCanBeWon()
    {
        // These are values of two different columns: Everybodys belongs to title_type and Won to
        // message_type.
        const int Everybodys = 0,
            Won = 1;
        var master = new ContentPack().Master;
        // Gathers category and id of each mission reward and of the goods on the stall. Counts are
        // dropped, since one way to get a thing is enough.
        var won = master
            .mission_master.data.SelectMany(static mission =>
                ItemSlots.Of(mission.reward_items_category_id, mission.reward_items_id, mission.reward_items_count)
            )
            .Select(static reward => ((ItemCategory.Type)reward.CategoryId, reward.ItemId))
            .Concat(Offers.StallGoods.Values.Select(static goods => (goods.Category, goods.Id)))
            .ToHashSet();
        // Titles with the invisible flag are left out of the promises below, so they may lack a
        // source here without failing the test.
        var surprises = master
            .item_title_param.data.Where(static title => title.item_invisible_flag == 1)
            .Select(static title => title.title_id);
        (ItemCategory.Type, int)[] promised =
        [
            .. master
                .item_title.data.Where(title => title.title_type != Everybodys && !surprises.Contains(title.item_id))
                .Select(static title => (ItemCategory.Type.TITLE, title.item_id)),
            .. master
                .message_content.data.Where(static words => words.message_type == Won)
                .Select(static words => (ItemCategory.Type.PVP_MESSAGE, words.message_content_id)),
            .. master.item_general.data.Select(static thing => (ItemCategory.Type.GENERAL, thing.item_id)),
        ];
        // Pairs are compared, so a title with id 5 does not make up for a general item with id 5.
        Assert.Empty(promised.Except(won));
    }

    /// <summary>Everything opens in the end, and no victory announces two new things.</summary>
    [Fact]
    public void OneThingOpensAfterTheOther()
    {
        const int Told = 1;
        var modes = new ContentPack().Master.game_mode_introduction.data;
        var last = (int)UserData.TutorialData.UNLOCK_TYPE.UNLOCK_TYPE_END;
        // The ids must run from 1 without gaps and in table order up to the one before
        // UNLOCK_TYPE_END. If that were 4, the table would need 1, 2, 3. A new unlock type before
        // the end therefore needs a row too.
        Assert.Equal(Enumerable.Range(1, last - 1), modes.Select(static mode => mode.game_mode_id));
        // Only rows with unlock_type 1 are compared. Two of them may share a condition if the
        // parameter differs, but not both.
        Assert.Distinct(
            modes.Where(static mode => mode.unlock_type == Told).Select(static mode => (mode.unlock_condition, mode.mode_unlock_param))
        );
    }

    [Fact]
    public void GapsAreNamed()
    {
        var pack = new ContentPack();
        var master = pack.Master;
        // Each of these edits breaks one reference: a row that others name goes, or a new row
        // names something that does not exist.
        master.item_soul.data.RemoveAll(row => row.item_id == 11);
        master.story_party.data.Add(new() { story_party_id = 1, story_party_story_character2_id = 5 });
        master.rectangle_banner_master.data.Add(
            new()
            {
                banner_id = 99,
                banner_resource = "banner_nowhere",
                banner_detail_id = 1,
            }
        );
        master.ability_effect_master.data.Add(
            new()
            {
                ability_effect_id = 999,
                base_ability_effect_id = -1,
                function_asset_name = "AbilityEffect_Nothing",
            }
        );
        // The pictures stay as they were, so the added banner names one that is not among them.
        // The messages are looked for one by one, and further gaps caused by the same edits do no
        // harm.
        var gaps = ContentLint.Check(master, pack.Pictures);
        Assert.Contains("ability_effect_master.function_asset_name: no effect AbilityEffect_Nothing", gaps);
        Assert.Contains("boost_param_master.boost_cost_soul1_id: no item_soul 11", gaps);
        Assert.Contains("story_party.story_party_story_character2_id: no story_character_master 5", gaps);
        Assert.Contains("rectangle_banner_master.banner_resource: no ui/texture/creative/banner_nowhere", gaps);
    }

    /// <summary>
    /// Each design is checked against the battle data made from it, for the ordinary fighters, the
    /// giants and StrawSam alike.
    /// </summary>
    [Fact]
    public void EverythingThatFightersReferToExists() =>
        Assert.Empty(
            Roster.All.Concat(Roster.Giants).Append(Roster.StrawSam).SelectMany(design => FightLint.Check(design, design.ToBattle()))
        );

    [Fact]
    public void GapsOfAFighterAreNamed()
    {
        // The battle data is damaged after it is made while the design stays whole. The expected
        // messages begin with Wren, so this test depends on her being first in the roster.
        var data = Roster.All[0].ToBattle();
        var actions = data.Document.actions;
        // StrikeArts itself stays, so its mention of DamageBlow now leads nowhere.
        actions.RemoveAll(action => action.name == "DamageBlow");
        var strike = actions.Find(action => action.name == "StrikeArts")!.timeline;
        // Sequence 11 still asks for the label Hit after the labels are cleared.
        strike.labels.Clear();
        foreach (var key in strike.keys)
            if (key.data is Keys.Motion motion)
                motion.animationClip.reference = "Somersault";
        strike.keys.Add(new() { data = new Keys.Sound { cueId = 999 } });
        data.sequenceInfo.sequenceList.RemoveAll(sequence => sequence.id == 21);
        var gaps = FightLint.Check(Roster.All[0], data);
        Assert.Contains("Wren: no action DamageBlow, which action StrikeArts names", gaps);
        Assert.Contains("Wren: no label Hit in StrikeArts, which sequence 11 names", gaps);
        Assert.Contains("Wren: no motion Somersault, which action StrikeArts names", gaps);
        Assert.Contains("Wren: no sound 999, which action StrikeArts names", gaps);
        Assert.Contains("Wren: no sequence 21, which Faint names", gaps);
    }

    [Fact]
    public void TablesAreTheSameEachTime()
    {
        // Both builds begin with a new ContentPack and get the same arguments, so a difference can
        // only come from making the tables or packing them.
        var (first, second) = (
            MasterPack.Build(new ContentPack().Master, 1, "0123456789abcdef"),
            MasterPack.Build(new ContentPack().Master, 1, "0123456789abcdef")
        );
        Assert.All(first, file => Assert.Equal(file.Value, second[file.Key]));
    }

    /// <summary>
    /// French stands for a language without a text of its own here and has to give the English
    /// name.
    /// </summary>
    [Theory]
    [InlineData(LanguageKind.English, "Wren"), InlineData(LanguageKind.Japanese, "レン"), InlineData(LanguageKind.French, "Wren")]
    public void TextsSpeakTheLanguageOrEnglish(LanguageKind language, string wren) =>
        Assert.Equal(wren, ContentPack.Texts(language).Text(Kind.CHARACTER_NAME, 9000));

    [Fact]
    public void TranslationsTakeTheSameValues()
    {
        var (english, japanese) = (ContentPack.Texts(LanguageKind.English), ContentPack.Texts(LanguageKind.Japanese));
        // Reduces a text to its distinct placeholders in sorted order, so a translation may move
        // or repeat them: "{1} of {0}, {1}" gives "{0 {1". The pattern refuses a digit after the
        // match as well as a bar; otherwise "{12|" would still match as "{1".
        static string Values(string text) => string.Join(' ', Placeholder().Matches(text).Select(match => match.Value).Distinct().Order());
        Assert.All(
            english.Kinds.SelectMany(kind => english.GetData(kind).info.Select(text => (kind, text))),
            entry => Assert.Equal(Values(entry.text.text), Values(japanese.Text(entry.kind, entry.text.id)))
        );
    }

    /// <summary>A line without its Japanese half reads English. Only questions about the language itself speak several at once.</summary>
    [Fact]
    public void EverySentenceIsTranslated()
    {
        var (english, japanese) = (ContentPack.Texts(LanguageKind.English), ContentPack.Texts(LanguageKind.Japanese));
        // A Japanese text equal to the English one counts as untranslated. Lines without two
        // lower-case letters in a row, such as "HP" or "{0}", may be the same in both languages.
        Assert.Empty(
            english
                .Kinds.Except([Kind.TIT, Kind.OPT])
                .SelectMany(kind =>
                    english
                        .GetData(kind)
                        .info.Where(text => Word().IsMatch(text.text) && japanese.Text(kind, text.id) == text.text)
                        .Select(text => $"{kind} {text.id} {text.text}")
                )
        );
    }

    [Fact]
    public void NoticesComeInEachLanguageWithTheirPictures()
    {
        var folder = Directory.CreateTempSubdirectory("notices");
        // Only the banner that the tested notice shows is packed, not all the content.
        var banner = BundleRecipe
            .All(new ContentPack())
            .Where(static recipe => recipe.Name.EndsWith("/banner_draw", StringComparison.Ordinal));
        var news = new Bulletin(AssetPack.Create(banner, folder.FullName));
        // A fixed moment keeps the expected notices independent of the day on which the test runs.
        var now = new DateTimeOffset(2031, 5, 4, 23, 0, 0, TimeSpan.Zero);
        using var list = JsonDocument.Parse(news.File("ja/information_ja.json", now));
        var draw = list.RootElement.EnumerateArray().First(notice => notice.GetProperty("id").GetInt32() == 1001);
        Assert.Equal("イオネが港ガチャに登場", draw.GetProperty("simpleTitle").GetString());
        Assert.NotNull(news.File($"ja/img/{draw.GetProperty("bannerPath").GetString()}", now));
        // The picture has been read by now, and the lists asked for below have to come without
        // this folder.
        folder.Delete(recursive: true);
        // A path that leaves the picture folder gives null, even though the list it points to is
        // served under its own name.
        Assert.Null(news.File("ja/img/../information_ja.json", now));
        // What was read last week is not new again, and there is always something from these days.
        long[] Dates(DateTimeOffset day)
        {
            // The spread copies the times into an array before the document is disposed; a lazy
            // query would read it too late.
            using var all = JsonDocument.Parse(news.File("en/information_en.json", day));
            return [.. all.RootElement.EnumerateArray().Select(static notice => notice.GetProperty("startTime").GetInt64())];
        }
        var (today, nextWeek) = (Dates(now), Dates(now.AddDays(7)));
        // If start times moved along with the day, nearly all of today's would be missing a week
        // later. At most two may be.
        Assert.InRange(today.Except(nextWeek).Count(), 0, 2);
        // Times are Unix milliseconds. Neither list may hold a start later than the second of the
        // two days.
        Assert.All([today, nextWeek], dates => Assert.True(dates.Max() <= now.AddDays(7).ToUnixTimeMilliseconds()));
        Assert.True(today.Max() > now.AddDays(-15).ToUnixTimeMilliseconds());
    }

    [Fact]
    public void UnknownPicturesAreTiles()
    {
        var tile = new PlaceholderBundle("ui/texture/creative/nowhere").Load<Texture>()!;
        // Looks at the fourth byte of the pixel in the middle row, column 20, at four bytes a
        // pixel. In a tile of 64 by 64 that would be (32 * 64 + 20) * 4 + 3 = 8275.
        Assert.NotEqual(0, tile.Pixels[(tile.Height / 2 * tile.Width + 20) * 4 + 3]);
    }

    [GeneratedRegex("[a-z]{2}")]
    private static partial Regex Word();

    /// <summary>A value that is shown. One that only chooses between singular and plural says nothing in Japanese.</summary>
    [GeneratedRegex(@"\{\d+(?![\d|])")]
    private static partial Regex Placeholder();
}
