/*
 * Builds two sheets of sample widgets: Controls for those that take input, and Numbers for those
 * that count, fill or move. Numbers lays out its widgets first and keeps them in locals, which its
 * local function Play captures. Play then starts the running ones, once at the end of the build
 * and again at each click on the button. Of these, the timer is driven by the Countdown coroutine,
 * which Play stops and starts afresh.
 */
namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    private static void Controls(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("Tabs", 1024));
        var three = ui.TabGroup(1024, 84, "Normal", "Hard", "Extreme");
        Put(page, 28, 166, three);
        three.SetLockTab(2);
        var two = ui.TabGroup(500, 66, "Owned", "All");
        Put(page, 28, 268, two);

        Put(page, 28, 366, ui.Heading("Boxes and switches", 1024));
        Put(page, 40, 418, ui.Check("Only new ones", isOn: true));
        Put(page, 420, 418, ui.Check("With friends"));
        Put(page, 780, 418, ui.Switch(isOn: true));
        Put(page, 926, 418, ui.Switch());

        Put(page, 28, 516, ui.Heading("Fields", 1024));
        Put(page, 28, 566, ui.Field("Search name", 500, icon: "search"));
        var name = ui.Field("Your name", 500);
        name.Text = "Wren 風";
        Put(page, 552, 566, name);

        Put(page, 28, 688, ui.Heading("Sliders", 1024));
        // The row is what gets placed, while the slider inside it holds the value. The other two
        // parts of the tuple are not needed here.
        var (row, slider, _, _) = ui.Slider(1024);
        slider.Value = .6f;
        Put(page, 28, 728, row);

        Put(page, 28, 848, ui.Heading("Exchange", 1024));
        var exchange = ui.Exchange(900, "Wind shards", "Coins");
        var paper = ui.Surface(Surfaces.Paper(), 1024, 452, exchange);
        Put(page, 28, 896, paper);
        exchange.Setup(new ItemChangeSlider.ChangingItemData(90, 9999, 30, shardsOf: 3), new ItemChangeSlider.UsingItemData(100, 10));
        // The slider is moved only after Setup has handed over both sides of the exchange.
        exchange.slider.Value = 4;
    }

    private static void Numbers(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("Numbers that run", 1024));
        var score = ui.CountUp(0, new TextStyle(112, 900) { Lean = .2f, Spacing = -.01f }, width: 700);
        Put(page, 40, 160, score);
        // Starts at 180, the number from which Countdown runs as well, so that the two must be
        // changed together.
        var timer = ui.Digits(
            180,
            new TextStyle(72, 900) { Lean = .2f, Outline = 5 },
            width: 260,
            state: NumberSprite.VariableNumberStatus.RisingRushTimer
        );
        Put(page, 780, 186, timer);
        var power = ui.PowerUp(1024);
        Put(page, 28, 330, power);

        Put(page, 28, 506, ui.Heading("Gauges", 1024));
        var health = ui.GaugeBar(1024, 44, (0xA8FF9A, 0x18B860));
        Put(page, 28, 556, health);
        var energy = ui.GaugeBar(620, 40, (0xFFF3A0, 0xFFB414), .6f, parts: 10);
        Put(page, 28, 622, energy);
        var chapter = ui.GaugeBar(380, 34, (Tint.LimeHigh, Tint.Lime), .5f, parts: 8);
        Put(page, 672, 625, chapter);

        Put(page, 28, 712, ui.Heading("Time and news", 1024));
        // The view first writes its own text from the span. The given words replace it only while
        // no language data is found, and are ignored otherwise.
        UIRestDayView Rest(string words, TimeSpan span)
        {
            var rest = ui.RestTime();
            rest.SetupActivity(span);
            // The gallery also opens before any language is loaded.
            if (ui.World.FindService<Data.Master.LanguageMasterData>() == null)
                rest.eventLimitTimeText.Content = words;
            return rest;
        }
        // The spare words name the largest whole unit: 2 days and 5 hours read as 2 days, and 5
        // hours 59 minutes as 5 hours. Thirty seconds hold no whole minute, yet read as 1 minute.
        Put(
            page,
            28,
            764,
            ui.Row(
                20,
                Rest("2 days left", new(2, 5, 0, 0)),
                Rest("5 hours left", new(0, 5, 59, 0)),
                Rest("1 minute left", TimeSpan.FromSeconds(30))
            )
        );
        var ticker = ui.Ticker(620);
        Put(page, 28, 838, ticker);
        ticker.Setup("Double coins from stories", "Half stamina on the Mill road", "Training takes an hour less");
        var news = ui.News(1024);
        Put(page, 28, 920, news);
        news.SetText(
            "The harbour of Tarn is open again. Ships bring new cloaks, a masterwork of the ninth wind and letters for everybody who helped to light the lanterns."
        );

        Put(page, 28, 1012, ui.Heading("Letters that arrive", 1024));
        var words = ui.Label("Nine winds, one sky", Style.Name, width: 1000);
        // The second value of each pair is the text at rest: opaque, without offset and at scale
        // 1.
        words.Owner.Add(
            new TypefaceAnimator
            {
                duration = .9f,
                alpha = new(0, 1),
                position = new(new(-60, 0), default),
                scale = new(1.4f, 1),
            }
        );
        Put(page, 40, 1052, words);
        var wave = ui.Label("風がはこぶ物語", new TextStyle(64, 900) { Outline = 5 }, Tint.Gold, 1000);
        // The two offsets lie 8 to either side of the line, so that the swing has the label's own
        // place as its middle.
        wave.Owner.Add(
            new TypefaceAnimator
            {
                duration = .8f,
                style = TypefaceAnimator.Style.PingPong,
                position = new(new(0, -8), new(0, 8), Engine.Animation.Eases.InOutSine, .8f),
            }
        );
        Put(page, 40, 1160, wave);

        Put(page, 28, 1290, ui.Heading("Signs of news", 1024));
        Put(
            page,
            40,
            1344,
            ui.Row(
                28,
                ui.Badge("1"),
                ui.Badge("12"),
                ui.Badge("99+"),
                ui.Tag("NEW", Tint.CoralDeep, Tint.White),
                ui.Tag("LIMITED", Tint.Gold),
                ui.Tag("LEADER", Tint.Lime)
            )
        );

        Put(page, 28, 1436, ui.Heading("Difficulty", 1024));
        // Only HARD has a name of its own here. Every other value reads EXTREME, which includes
        // the VORTAN that Play switches to.
        var difficulty = ui.DifficultyBadge(d => d == DifficultyType.HARD ? "HARD" : "EXTREME");
        Put(page, 40, 1512, difficulty);
        // Has to come before Play, which reads the current difficulty to choose the other one.
        difficulty.Initialize(DifficultyType.HARD);

        Put(page, 28, 1640, ui.Heading("Experience over some levels", 1024));
        var experience = ui.ExpGauge(1000);
        Put(page, 40, 1694, experience);

        var again = ui.Button("Play again", ButtonLook.Primary, 420, 96);
        Put(page, 330, 1776, again);
        // Play is both the click handler and called once directly, so that the numbers already run
        // when the sheet appears.
        again.onClick += Play;
        Play();

        void Play()
        {
            score.Play(0, 1_284_609);
            // Swaps between two values: the first run goes from HARD to VORTAN, the next one back
            // to HARD.
            difficulty.ChangeDifficulty(difficulty.current == DifficultyType.HARD ? DifficultyType.VORTAN : DifficultyType.HARD);
            // The two powers are 6,550 apart. They are handed over before the coroutine that
            // counts them up is started.
            power.Setup(128_400, 134_950);
            power.Run(power.CountupCombatProc());
            // Puts the gauge back to 1 first, so that a replay does not go on from where the last
            // loss left it.
            health.Setup(1);
            health.Lose(.62f);
            // Aims at the far side of the middle so that each run has a way to go: from the .6 it
            // was built with down to .3, and from .3 up to .8.
            energy.UpdateGage(energy.GageValue > .5f ? .3f : .8f, .5f);
            // The experience gauge is filled only when the master database exists. Without it the
            // gauge stays as it was built, and the rest of Play still runs.
            if (Data.Master.DataBaseRoot.IsExist)
                experience.SetupExpGage(1, 2_000, 40_000, null);
            // The old countdown must end first. Two of them would lower the same timer.value, and
            // the time would run twice as fast.
            timer.StopAll();
            timer.Run(Countdown(timer));
        }
    }

    /// <summary>
    /// Keeps its count in timer.value itself, with no copy, so that whatever else writes that value
    /// also changes how long this runs. It sets 180 at once, 179 after one second, and ends after
    /// 180 seconds with 0 in place.
    /// </summary>
    private static IEnumerator Countdown(NumberSprite timer)
    {
        for (timer.value = 180; timer.value > 0; timer.value--)
            yield return Wait.Seconds(1);
    }
}
