/*
 * Keeps one OpenGL vertex array together with the buffers that feed it. Each call of With adds a
 * buffer and records its layout in the array. Upload then fills a buffer by its number, counted
 * from 0 in the order of those calls, so With must come first. UploadIndices makes its own buffer
 * when first called.
 */
using Silk.NET.OpenGL;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>A part of a vertex: where shaders find it, and how many numbers it has. Bytes arrive as 0..1.</summary>
internal readonly record struct VertexAttribute(uint Place, int Size, VertexAttribPointerType Type = VertexAttribPointerType.Float)
{
    public int Bytes => Size * (Type == VertexAttribPointerType.UnsignedByte ? 1 : sizeof(float));
}

/// <summary>Vertices, and indices if wanted, as the GPU reads them.</summary>
internal sealed unsafe class VertexBuffers(Device device) : IDisposable
{
    private readonly List<uint> buffers = [];

    public uint Array { get; } = device.Gl.GenVertexArray();

    /// <summary>Adds a buffer whose elements hold these attributes, one after the other.</summary>
    public VertexBuffers With(params ReadOnlySpan<VertexAttribute> attributes)
    {
        var gl = device.Gl;
        device.BindArray(Array);
        buffers.Add(gl.GenBuffer());
        // The pointers set below refer to whichever buffer is bound at that moment, so this comes
        // before them.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers[^1]);
        // The whole element must be measured before the first pointer is set: two floats and four
        // bytes give a stride of 12, with offsets 0 and 8.
        var stride = 0;
        foreach (var attribute in attributes)
            stride += attribute.Bytes;
        var offset = 0;
        foreach (var attribute in attributes)
        {
            gl.EnableVertexAttribArray(attribute.Place);
            gl.VertexAttribPointer(
                attribute.Place,
                attribute.Size,
                attribute.Type,
                attribute.Type == VertexAttribPointerType.UnsignedByte,
                (uint)stride,
                (void*)offset
            );
            offset += attribute.Bytes;
        }
        return this;
    }

    public void Upload<T>(int buffer, ReadOnlySpan<T> data, bool changesOften)
        where T : unmanaged
    {
        // This binding is not part of the vertex array, so none needs to be bound. The data
        // replaces all that the buffer held.
        device.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers[buffer]);
        device.Gl.BufferData(BufferTargetARB.ArrayBuffer, data, changesOften ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw);
        device.Statistics.CountUpload((long)data.Length * sizeof(T));
    }

    public void UploadIndices(ReadOnlySpan<int> indices)
    {
        // The vertex array remembers its index buffer: with another one bound, that one would get
        // these indices.
        device.BindArray(Array);
        if (indexBuffer == 0)
            indexBuffer = device.Gl.GenBuffer();
        device.Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer);
        device.Gl.BufferData(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StaticDraw);
        device.Statistics.CountUpload(indices.Length * sizeof(int));
    }

    private uint indexBuffer;

    public void Dispose()
    {
        device.DeleteArray(Array);
        foreach (var buffer in buffers)
            device.Gl.DeleteBuffer(buffer);
        // Still 0 if no indices were uploaded, which OpenGL ignores.
        device.Gl.DeleteBuffer(indexBuffer);
    }
}
