using System.Reflection;
using Silk.NET.OpenGL;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>A compiled shader file. Uniforms are found by name once.</summary>
internal sealed unsafe class ShaderProgram
{
    private readonly GL gl;
    private readonly uint program;
    private readonly Dictionary<string, int> places = [];

    public ShaderProgram(GL gl, string name)
    {
        this.gl = gl;
        Name = name;
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name) ?? throw new ArgumentException($"There is no shader '{name}'.");
        var text = new StreamReader(stream).ReadToEnd();
        var parts = text.Split("#fragment");
        program = gl.CreateProgram();
        gl.AttachShader(program, Compile(ShaderType.VertexShader, parts[0][(parts[0].IndexOf("#vertex", StringComparison.Ordinal) + 7)..]));
        gl.AttachShader(program, Compile(ShaderType.FragmentShader, parts[1]));
        gl.LinkProgram(program);
        if (gl.GetProgram(program, ProgramPropertyARB.LinkStatus) == 0) throw new InvalidOperationException($"{name}: {gl.GetProgramInfoLog(program)}");
    }

    public string Name { get; }

    public static bool Exists(string name) => Assembly.GetExecutingAssembly().GetManifestResourceInfo(name) != null;

    public void Use() => gl.UseProgram(program);
    public void Set(string name, float value) { if (Find(name) is >= 0 and var at) gl.Uniform1(at, value); }
    public void Set(string name, Vector2 value) { if (Find(name) is >= 0 and var at) gl.Uniform2(at, value); }
    public void Set(string name, Vector3 value) { if (Find(name) is >= 0 and var at) gl.Uniform3(at, value); }
    public void Set(string name, Vector4 value) { if (Find(name) is >= 0 and var at) gl.Uniform4(at, value); }
    public void Set(string name, Matrix4x4 value) { if (Find(name) is >= 0 and var at) gl.UniformMatrix4(at, 1, false, (float*)&value); }

    public void SetTexture(string name, int unit, uint texture)
    {
        if (Find(name) is not (>= 0 and var at)) return;
        gl.Uniform1(at, unit);
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, texture);
    }

    private int Find(string name)
    {
        if (!places.TryGetValue(name, out var place)) places[name] = place = gl.GetUniformLocation(program, name);
        return place;
    }

    private uint Compile(ShaderType type, string code)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, "#version 330 core\n" + code);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0) throw new InvalidOperationException($"{Name}: {gl.GetShaderInfoLog(shader)}");
        return shader;
    }
}
