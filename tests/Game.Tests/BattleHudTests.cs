using System.Globalization;
using Vortan.Battle.Btl;
using Vortan.Content;
using Vortan.Core;
using Vortan.Game.Battle;
using Vortan.Game.Ui;

namespace Vortan.Tests;

/// <summary>What the battle's display makes of numbers and wishes.</summary>
public class BattleHudTests
{
    [Theory]
    [InlineData(1, 1, 0, 1)]
    [InlineData(.25, 1, 0, .25)]
    [InlineData(0, 3, 0, 0)]
    [InlineData(1, 3, 2, 1)]
    [InlineData(.75, 2, 1, .5)]
    // Exactly between two sections the lower one is full.
    [InlineData(.5, 2, 0, 1)]
    [InlineData(.5, 0, 0, .5)]
    public void LongGaugesAreReadInSections(float rate, int count, int below, float share) =>
        Assert.Equal(new HealthSection(below, share), HealthSection.Of(rate, count));

    /// <summary>A blow that breaks through a section leaves the next one with all that it lost.</summary>
    [Fact]
    public void LostHealthBeginsAtTheTopOfItsSection() => Assert.Equal(1, HealthSection.Of(.4f, 2).ShareOf(.8f, 2));

    [Fact]
    public void WhoeverNeedsMoreRoomHasTheLastWord()
    {
        var before = HudGroup.All;
        foreach (var kind in new[] { VisibleKind.Show, VisibleKind.DopDokabaki, VisibleKind.HideSpecialArts, VisibleKind.Hide })
        {
            var shown = HudFrame.GroupsOf(kind);
            Assert.Equal(shown, shown & before);
            before = shown;
        }
        Assert.Equal(HudGroup.None, before);
    }

    [Theory]
    [InlineData(BattleAnnounce.Type.Fight, Mode.Trial, false)]
    [InlineData(BattleAnnounce.Type.TimeUp, Mode.Trial, true)]
    [InlineData(BattleAnnounce.Type.Fight, Mode.BattlePreview, false)]
    [InlineData(BattleAnnounce.Type.MytharicFinish, Mode.BattlePreview, true)]
    [InlineData(BattleAnnounce.Type.DownPlayer, Mode.Ranker, true)]
    public void ShowFightsAndPracticeSayLess(BattleAnnounce.Type type, Mode mode, bool isPlayable) =>
        Assert.Equal(isPlayable, type.IsPlayable(mode));

    /// <summary>Each line: what comes when, and what is read in the end. Nothing else is said meanwhile.</summary>
    [Theory]
    [InlineData("Event a 0; Advice b .1", "a b")]
    [InlineData("Advice a 0; Event b .1", "a b")]
    [InlineData("Advice a 0; Event b .1; Answer c .2", "a c b")]
    [InlineData("Event a 0; Event a 2", "a")]
    [InlineData("Event a 0; Event a 9", "a a")]
    public void OneSentenceIsReadAtATime(string said, string read)
    {
        var (notices, all) = (new Notices(), new List<string>());
        var coming = new Queue<string[]>(said.Split("; ").Select(static one => one.Split(' ')));
        for (var now = 0.0; now < 12; now += .05)
        {
            while (coming.TryPeek(out var next) && double.Parse(next[2], CultureInfo.InvariantCulture) <= now)
            {
                notices.Add(new Notice(next[1], Enum.Parse<Notice.Kind>(next[0])), now);
                coming.Dequeue();
            }
            if (notices.Next(now, isTaken: false) is { } notice)
                all.Add(notice.Text);
        }
        Assert.Equal(read, string.Join(' ', all));
    }

    /// <summary>A great attack takes the picture while somebody reads something new. After it he reads it again, unless he had nearly done so.</summary>
    [Theory, InlineData(1, 2), InlineData(3, 1)]
    public void ALessonThatWasCutShortComesAgain(double attack, int times)
    {
        const double Ends = 9;
        var (notices, told) = (new Notices(), new List<double>());
        notices.Add(new Notice("a", Notice.Kind.Advice) { Longer = 3 }, 0);
        for (var now = 0.0; now < 20; now += .05)
            if (notices.Next(now, isTaken: now > attack && now < Ends) != null)
                told.Add(now);
        Assert.Equal(new[] { 0, Ends }[..times], told.Select(static at => Math.Round(at)));
    }

    /// <summary>Whatever a sign means, and whatever the card is called: the words stay within their box.</summary>
    [Theory, InlineData(LanguageKind.English), InlineData(LanguageKind.Japanese)]
    public void SentencesFitIntoTheirBox(LanguageKind language)
    {
        using var stage = new Stage();
        stage.World.AddService(ContentPack.Book.Texts(language));
        const string longest = "The Card With the Longest Name of Them All is back: the shield has its colour.";
        foreach (var sentence in FightSign.All.Select(sign => Words.Of(stage.World, sign.Words)).Append(longest))
        {
            Assert.NotEqual("", sentence);
            var line = stage.Show(FightLine.Build(stage.Ui));
            line.Say(new Notice(sentence, Notice.Kind.Advice, Sign: FightSign.All[0].Look()));
            stage.Frames(2);
            var words = line.Owner.GetInChildren<Engine.Text.Text>()!;
            Assert.Equal(sentence, words.Content);
            Assert.InRange(words.PreferredHeight(words.Owner.Rect.Width), 1, line.Owner.Rect.Height);
        }
    }
}
