namespace Vortan.Game.Crews;

/// <summary>A page about crews. Once it is loaded, the servers' data is compared with ours.</summary>
public abstract class CrewPage(PageFrame frame) : MenuPage(frame)
{
    protected override void OnCreate()
    {
        base.OnCreate();
        isForceCommonCheck = true;
    }

    public override void BeforeLoad(Action loadEvent)
    {
        base.BeforeLoad(() => Run(Steps()));

        IEnumerator Steps()
        {
            yield return Server.RescanVersion();
            loadEvent();
        }
    }
}
