using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>Tells the bonuses that are active now, one after the other.</summary>
public sealed class BuffController : Component
{
    private const float ShowTime = 2,
        ChangeTime = .2f;

    private IReadOnlyList<string> buffNames = [];

    public required Text buffText { get; init; }

    /// <summary>By the numbers of the bonuses in the tables.</summary>
    public void Setup(IEnumerable<int> buffIds) =>
        Setup([
            .. Master
                .event_buff_master.data.IntersectBy(buffIds, static row => row.event_buff_id)
                .Select(row => Words.Of(World, LanguageMasterData.Kind.EVENT_BUFF_NAME, row.event_buff_name_id)),
        ]);

    public void Setup(params IReadOnlyList<string> names)
    {
        buffNames = names;
        StopAll();
        Owner.Active = names.Count > 0;
        if (names.Count == 0)
            return;
        Show(1, names[0]);
        if (IsActiveAndEnabled)
            Turn();
    }

    // A ticker that was hidden with its screen goes on when it comes back.
    protected override void OnEnable() => Turn();

    private void Turn()
    {
        StopAll();
        if (buffNames.Count > 1)
            Run(Steps());

        IEnumerator Steps()
        {
            for (var i = 0; ; i = (i + 1) % buffNames.Count)
            {
                var name = buffNames[i];
                yield return Tween.Between(this, 0, 1, ChangeTime, alpha => Show(alpha, name));
                yield return Wait.Seconds(ShowTime - 2 * ChangeTime);
                yield return Tween.Between(this, 1, 0, ChangeTime, alpha => Show(alpha, name));
            }
        }
    }

    private void Show(float alpha, string name) => (buffText.Content, buffText.Alpha) = (name, alpha);
}
