namespace Vortan.Game.Shell;

/// <summary>Catches every touch while the program works. Each caller takes a hold and gives it back.</summary>
public sealed class UIRay : UIPanel
{
    private int referringCount;

    public void Active()
    {
        if (referringCount++ == 0)
            display = true;
    }

    public void Disable(bool isForce = false)
    {
        if (referringCount == 0)
            return;
        referringCount = isForce ? 0 : referringCount - 1;
        if (referringCount == 0)
            display = false;
    }

    /// <summary>A hold that ends with its scope, also when the routine around it is stopped.</summary>
    public IDisposable ActiveScope(bool isForce = false)
    {
        Active();
        return new Hold(this, isForce);
    }

    private sealed class Hold(UIRay ray, bool isForce) : IDisposable
    {
        private bool isOver;

        public void Dispose()
        {
            if (isOver)
                return;
            isOver = true;
            ray.Disable(isForce);
        }
    }
}
