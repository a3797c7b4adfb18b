namespace Vortan.Game.Widgets;

/// <summary>The name of the present screen, beside the back button. Each screen sets it up covered and plays it when it is seen.</summary>
public sealed class UISceneTitle : UIPanel
{
    public enum eOffsetType
    {
        Upper,
        Normal,
    }

    /// <summary>Where there is no header, the title moves up into its place.</summary>
    public static readonly Vector2 UpperOffset = new(0, 144),
        NormalOffset = default;

    private Vector2 home;

    public required TextExpansion titleText { get; init; }

    /// <summary>A line below the name, for example the chapter.</summary>
    public required Text detailText { get; init; }
    public required TypefaceAnimator typefaceAnimator { get; init; }
    public string currentSceneTag { get; private set; } = "";
    public bool isPlaying => typefaceAnimator.isPlaying;

    public void SetText(string text) =>
        Set(() => titleText.Content = text, SceneRoot.IsExist ? SceneRoot.Instance.CurrentSceneTag ?? "" : "");

    public void SetLocalizeId(int id, string sceneTag) => Set(() => titleText.UpdateLocalize(Kind.COM, id), sceneTag);

    public void SetDetail(string text) => detailText.Content = text;

    /// <summary>Takes its place without being seen yet.</summary>
    public void Ready(eOffsetType offsetType = eOffsetType.Normal)
    {
        display = true;
        titleText.Enabled = detailText.Enabled = false;
        Owner.Rect.AnchoredPosition = home + (offsetType == eOffsetType.Upper ? UpperOffset : NormalOffset);
    }

    public void Play(bool isTypeFaceAnimator = true)
    {
        titleText.Enabled = detailText.Enabled = true;
        if (isTypeFaceAnimator && IsActiveAndEnabled)
            typefaceAnimator.Play();
    }

    /// <summary>A screen that closes after another one took the title leaves it alone.</summary>
    public void Dispose(string sceneTag)
    {
        if (sceneTag != currentSceneTag)
            return;
        currentSceneTag = "";
        titleText.Enabled = detailText.Enabled = false;
    }

    public void Hide() => display = false;

    protected override void OnStart() => home = Owner.Rect.AnchoredPosition;

    private void Set(Action write, string sceneTag)
    {
        currentSceneTag = sceneTag;
        detailText.Content = "";
        write();
    }
}
