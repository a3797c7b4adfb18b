using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>Everything that a shader can read: the game's textures and what its cameras drew.</summary>
internal sealed class Pictures(Device device, Surfaces surfaces)
{
    private readonly GpuCache<Texture, TextureTwin> textures = new(_ => new TextureTwin(device));
    private readonly GpuCache<TextureStack, StackTwin> stacks = new(_ => new StackTwin(device));
    private readonly Texture white = new("white", 1, 1, [255, 255, 255, 255]);

    /// <summary>Stands for a picture that a material does not have.</summary>
    public uint White => Of(white);

    public uint Of(Texture texture) => textures.Of(texture).Refresh(texture);

    public uint Of(TextureStack stack) => stacks.Of(stack).Refresh(stack);

    public uint Of(RenderTarget target) => surfaces.Of(target).Texture;

    public void EndFrame()
    {
        textures.EndFrame();
        stacks.EndFrame();
    }
}
