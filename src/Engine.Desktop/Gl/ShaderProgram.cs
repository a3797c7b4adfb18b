/*
 * Compiles and links a shader file, lists its active uniforms, and fills them from materials.
 * ShaderLibrary.Get hands out the programs, For picks the variant that suits a material, and Use
 * makes it current and writes textures and properties. SetTexture, SetWorld and SetCanvas come
 * after Use: OpenGL writes uniforms into the current program, and Use would put white over a
 * texture bound earlier. Each program remembers the material and version it last took, so that
 * unchanged properties are not sent again.
 */
using Silk.NET.OpenGL;
using Vortan.Engine.Drawing;
using Texture = Vortan.Engine.Drawing.Texture;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>
/// A linked shader. Its uniforms take the material's properties of the same name; what a material does not have keeps
/// the value that the shader file gives it.
/// </summary>
internal sealed unsafe class ShaderProgram
{
    /// <summary>
    /// Size is the number of floats in one element, Count the number of array elements, and Default
    /// holds Size * Count floats. For Pixel, "_Ramp_3_0" splits into an empty part, "Ramp", "3" and
    /// "0", and so means column 3, row 0 of "_Ramp". A texture name with another underscore gives
    /// five parts and does not match.
    /// </summary>
    private readonly record struct Property(string Name, int Place, int Size, int Count, float[] Default)
    {
        /// <summary>"TEXTURE_COLUMN_ROW" is the colour of one pixel: to read it again for each pixel of the picture costs much.</summary>
        public (string Texture, int Column, int Row)? Pixel { get; } =
            Name.Split('_') is ["", var texture, var column, var row] && int.TryParse(column, out var x) && int.TryParse(row, out var y)
                ? ("_" + texture, x, y)
                : null;
    }

    private readonly record struct Sampler(string Name, int Unit, TextureTarget Kind);

    private readonly Device device;
    private readonly uint id;
    private readonly Property[] properties;
    private readonly Sampler[] samplers;
    /// <summary>
    /// -1 when the shader does not use the uniform; the setters then do nothing.
    /// </summary>
    private readonly int worldPlace,
        canvasPlace;
    /// <summary>
    /// Version -1 differs from the 0 that stands for no material, so even a first Use with null
    /// writes the properties.
    /// </summary>
    private (Material? Material, int Version) applied = (null, -1);
    private ShaderProgram? plain,
        rich;

    public ShaderProgram(Device device, ShaderFile file, string function = "result", string variant = "")
    {
        this.device = device;
        File = file;
        var gl = device.Gl;
        id = gl.CreateProgram();
        var (vertex, fragment) = (
            Compile(ShaderType.VertexShader, file.Source(true, function, variant)),
            Compile(ShaderType.FragmentShader, file.Source(false, function, variant))
        );
        gl.AttachShader(id, vertex);
        gl.AttachShader(id, fragment);
        gl.LinkProgram(id);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"Shader {file.Name}: {gl.GetProgramInfoLog(id)}");
        // The linked program no longer needs its stages; OpenGL frees them together with the
        // program they are attached to.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        // OpenGL answers uint.MaxValue when the shader has no such block. Otherwise the block
        // reads from binding point 0.
        if (gl.GetUniformBlockIndex(id, "Frame") is var block and not uint.MaxValue)
            gl.UniformBlockBinding(id, block, 0);
        (worldPlace, canvasPlace) = (gl.GetUniformLocation(id, "_World"), gl.GetUniformLocation(id, "_Canvas"));
        (properties, samplers) = ReadUniforms();
    }

    public ShaderFile File { get; }

    /// <summary>Whether a material leaves all rare properties as they are.</summary>
    private bool IsPlain(Material material)
    {
        foreach (var name in File.Rare)
        {
            if (material.Values.GetValueOrDefault(name) is not { } value)
                continue;
            // A number is kept at 0 and a vector when its W is 0, whatever the rest: (1, 0, 0, 0)
            // still counts as plain. Anything else, such as a texture, needs the full program.
            var isKept = value switch
            {
                float f => f == 0,
                Vector4 v => v.W == 0,
                _ => false,
            };
            if (!isKept)
                return false;
        }
        return true;
    }

    private static bool HasAny(Material material, string[] names)
    {
        foreach (var name in names)
            if (material.Has(name))
                return true;
        return false;
    }

    /// <summary>The cheapest program that shows this material.</summary>
    public ShaderProgram For(Material material)
    {
        // Without rare names there is a single program, and the rich and card names are not
        // consulted.
        if (File.Rare.Length == 0)
            return this;
        // Rich names count on every machine, card names only where a graphics card draws. Either
        // outranks the plain program.
        if (HasAny(material, File.Rich) || !device.IsSoftware && HasAny(material, File.Card))
            return rich ??= new ShaderProgram(device, File, variant: "RICH");
        // Made together, so that the first blow does not wait for a compiler.
        plain ??= new ShaderProgram(device, File, variant: "PLAIN");
        return IsPlain(material) ? plain : this;
    }

    /// <summary>Makes this the current shader with the material's properties.</summary>
    public void Use(Material? material, Pictures pictures)
    {
        device.Use(id, File.IsCut);
        // Textures are bound even when the material is unchanged: other programs share the units,
        // and asking Pictures marks a texture as drawn in this frame, which keeps GpuCache from
        // freeing it.
        for (var i = 0; i < samplers.Length; i++)
        {
            // Layers are no property of a material: the renderer supplies them.
            if (samplers[i].Kind != TextureTarget.Texture2D)
                continue;
            var value = material == null ? null : material.Values.GetValueOrDefault(samplers[i].Name);
            device.Bind(
                samplers[i].Unit,
                value switch
                {
                    Texture t => pictures.Of(t),
                    RenderTarget t => pictures.Of(t),
                    _ => pictures.White,
                }
            );
        }
        // OpenGL keeps uniform values per program, so the same material in the same version has
        // nothing to send. A change to a material shows up here only through its version.
        if (applied == (material, material?.Version ?? 0))
            return;
        applied = (material, material?.Version ?? 0);
        foreach (ref readonly var property in properties.AsSpan())
        {
            if (property.Pixel is { } pixel && material?.Values.GetValueOrDefault(pixel.Texture) is Texture table)
            {
                // Four bytes per pixel, row after row: column 3 of row 1 in a table 16 wide starts
                // at (16 + 3) * 4 = 76. Dividing by 255 brings the bytes to 0..1.
                var at = (pixel.Row * table.Width + pixel.Column) * 4;
                var color = new Vector4(table.Pixels[at], table.Pixels[at + 1], table.Pixels[at + 2], table.Pixels[at + 3]) / 255;
                Set(property, &color.X, count: 1);
                continue;
            }
            switch (material?.Values.GetValueOrDefault(property.Name))
            {
                case float f when property.Size == 1:
                    device.Gl.Uniform1(property.Place, f);
                    break;
                // Set sends as many components as the uniform has, so a vec2 or vec3 takes the
                // first ones.
                case Vector4 v:
                    Set(property, &v.X, count: 1);
                    break;
                // The smaller count keeps a long array from running past the end of the uniform.
                case float[] many:
                    fixed (float* first = many)
                        device.Gl.Uniform1(property.Place, (uint)Math.Min(many.Length, property.Count), first);
                    break;
                // Without this, the value of the previous material would stay in the program. It
                // also catches values whose type does not fit, such as a single number for a
                // vector.
                default:
                    fixed (float* first = property.Default)
                        Set(property, first, (uint)property.Count);
                    break;
            }
        }
    }

    /// <summary>A picture that the renderer supplies; call after <see cref="Use"/>.</summary>
    public void SetTexture(string name, uint texture)
    {
        // A name that the shader does not use is passed over in silence. The sampler's own kind is
        // bound, so layers work as well.
        foreach (var sampler in samplers)
            if (sampler.Name == name)
            {
                device.Bind(sampler.Unit, texture, sampler.Kind);
                return;
            }
    }

    public void SetWorld(in Matrix4x4 world)
    {
        // Not transposed: the matrix keeps its translation in the last row, and OpenGL reads those
        // 16 floats as columns, which puts it into the last column.
        fixed (Matrix4x4* first = &world)
            if (worldPlace >= 0)
                device.Gl.UniformMatrix4(worldPlace, 1, false, (float*)first);
    }

    public void SetCanvas(Vector4 value)
    {
        if (canvasPlace >= 0)
            device.Gl.Uniform4(canvasPlace, value);
    }

    /// <summary>
    /// The count is in elements, not floats; the pointer must lead to Size * count floats.
    /// </summary>
    private void Set(in Property property, float* value, uint count)
    {
        var gl = device.Gl;
        switch (property.Size)
        {
            case 1:
                gl.Uniform1(property.Place, count, value);
                break;
            case 2:
                gl.Uniform2(property.Place, count, value);
                break;
            case 3:
                gl.Uniform3(property.Place, count, value);
                break;
            default:
                gl.Uniform4(property.Place, count, value);
                break;
        }
    }

    private (Property[], Sampler[]) ReadUniforms()
    {
        var (gl, found, pictures) = (device.Gl, new List<Property>(), new List<Sampler>());
        // The sampler units below are written into the current program, so this one has to be
        // current.
        device.Use(id, File.IsCut);
        gl.GetProgram(id, ProgramPropertyARB.ActiveUniforms, out var count);
        for (uint i = 0; i < count; i++)
        {
            // Arrays are reported as "name[0]"; without the suffix the name matches the material's
            // property.
            var name = gl.GetActiveUniform(id, i, out var length, out var type).Replace("[0]", "");
            var place = gl.GetUniformLocation(id, name);
            // Members of a uniform block have no location of their own. World and canvas have
            // their own setters, so their places must be known before this method runs.
            if (place < 0 || place == worldPlace || place == canvasPlace)
                continue;
            if (type is UniformType.Sampler2D or UniformType.Sampler2DShadow or UniformType.Sampler2DArray)
            {
                // Samplers get units 0, 1, 2 and so on in the order found. Device uploads on unit
                // 15, which leaves 0 to 14 for shaders.
                gl.Uniform1(place, pictures.Count);
                pictures.Add(
                    new Sampler(
                        name,
                        pictures.Count,
                        type == UniformType.Sampler2DArray ? TextureTarget.Texture2DArray : TextureTarget.Texture2D
                    )
                );
                continue;
            }
            var size = type switch
            {
                UniformType.Float => 1,
                UniformType.FloatVec2 => 2,
                UniformType.FloatVec3 => 3,
                UniformType.FloatVec4 => 4,
                _ => throw new NotSupportedException($"Shader {File.Name}: {name} should be a float or a vector."),
            };
            // Read straight after linking, before any material has written, so these are the
            // shader file's own values. An array of four vec3 takes 12 floats, with element 2
            // starting at 6; elements of an array have consecutive locations.
            var initial = new float[size * length];
            for (var element = 0; element < length; element++)
                fixed (float* first = &initial[element * size])
                    gl.GetUniform(id, place + element, first);
            found.Add(new Property(name, place, size, length, initial));
        }
        return ([.. found], [.. pictures]);
    }

    private uint Compile(ShaderType type, string code)
    {
        var shader = device.Gl.CreateShader(type);
        device.Gl.ShaderSource(shader, code);
        device.Gl.CompileShader(shader);
        if (device.Gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"Shader {File.Name}: {device.Gl.GetShaderInfoLog(shader)}");
        return shader;
    }
}

/// <summary>Compiled shaders by name. One that is missing or broken is told once, and another takes its place.</summary>
internal sealed class ShaderLibrary(Device device)
{
    /// <summary>
    /// The function belongs to the key because each pass of a filter is a program of its own.
    /// </summary>
    private readonly Dictionary<(string Name, string Function), ShaderProgram> programs = [];

    public ShaderProgram Get(string name, string otherwise, string function = "result")
    {
        if (programs.TryGetValue((name, function), out var program))
            return program;
        try
        {
            program = new ShaderProgram(
                device,
                ShaderFile.Find(name) ?? throw new ArgumentException($"There is no shader '{name}'."),
                function
            );
        }
        catch (Exception error) when (name != otherwise)
        {
            // Reached only when the name is not the substitute's own. A substitute that fails
            // throws to the caller, which also ends the recursion.
            Log.Error($"'{otherwise}' takes the place of a shader", error);
            program = Get(otherwise, otherwise);
        }
        // The substitute is stored under the name that was asked for, so the failed shader is
        // neither compiled nor reported again.
        return programs[(name, function)] = program;
    }
}
