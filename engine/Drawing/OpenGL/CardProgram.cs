using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A shader as the graphics card has it, with the keywords that it was built for.</summary>
internal sealed unsafe class CardProgram : IDisposable
{
    private readonly GL gl;
    private readonly uint program;
    private readonly List<Value> values = [];
    private readonly List<Picture> pictures = [];
    private readonly Dictionary<string, int> places = [];

    /// <param name="defines">Lines of "#define", one for each keyword.</param>
    public CardProgram(GL gl, Shader shader, string defines)
    {
        this.gl = gl;
        program = gl.CreateProgram();
        var ownDefines = string.Concat(shader.Code.Split('\n').Where(static line => line.StartsWith("#define", StringComparison.Ordinal)).Select(static line => line + "\n"));
        var vertexCode = "#version 330 core\n" + defines + ownDefines + Read("Common.vertex");
        var pixelCode = "#version 330 core\n" + defines + Read("Common.pixel") + "#line 1\n" + shader.Code;
        Attach(ShaderType.VertexShader, vertexCode, shader.Name);
        Attach(ShaderType.FragmentShader, pixelCode, shader.Name);
        gl.LinkProgram(program);
        if (gl.GetProgram(program, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"{shader.Name}: {gl.GetProgramInfoLog(program)}");

        gl.UseProgram(program);
        FindValues();
    }

    /// <summary>The last camera's picture in which it took part.</summary>
    public int View { get; private set; }

    public void Use() => gl.UseProgram(program);

    public void SetView(in Matrix4x4 toClip) => Set("toClip", toClip);

    /// <summary>Takes part in a camera's picture: learns where that is, and what the light and the air are like.</summary>
    public void Begin(in View view, int number, in Matrix4x4 toClip, SunMap sunMap)
    {
        View = number;
        SetView(toClip);
        var around = SceneSettings.Current;
        Set("eye", view.Eye);
        Set("seconds", Time.Now);
        Set("pictureSize", view.Target != null ? new Vector2(view.Target.Width, view.Target.Height) : new Vector2(Screen.Width, Screen.Height));
        Set("toSun", Sunlight.Direction);
        Set("sunColor", Sunlight.Light != null ? ToVector(Sunlight.Light.Color) * Sunlight.Light.Strength : Vector3.One);
        var hasThree = around.AmbientMode == AmbientMode.ThreeColors;
        Set("ambient[0]", ToVector(around.AmbientColor) * around.AmbientStrength);
        Set("ambient[1]", ToVector(hasThree ? around.AmbientSideColor : around.AmbientColor) * around.AmbientStrength);
        Set("ambient[2]", ToVector(hasThree ? around.AmbientGroundColor : around.AmbientColor) * around.AmbientStrength);

        var isLinear = around.FogMode == FogMode.Linear;
        Set("fog", around.Fog ? new Vector4((int)around.FogMode + 1, isLinear ? around.FogStart : around.FogDensity, around.FogEnd, 0) : default);
        Set("fogColor", ToVector(around.FogColor));
        if (view.FromSun == null)
            return;

        Set("toSunMap", sunMap.ToMap);
        Set("sunMapGrain", sunMap.Grain);
        Set("shadowStrength", Sunlight.ShadowStrength);
        sunMap.Use();
        gl.Uniform1(PlaceOf("sunMap"), SunMap.Unit);
    }

    /// <summary>Gives each value of the shader what the look says or, if nobody says anything, its default.</summary>
    public void Apply(Look look, TextureStore textures)
    {
        var own = look.Values;
        var shared = look.Material != null ? look.Material.Values : null;
        foreach (var value in values)
            value.Set(gl, own, shared);
        foreach (var picture in pictures)
            textures.Use(picture.Choose(look, own, shared), picture.Unit);
    }

    public void Dispose() => gl.DeleteProgram(program);

    private static Vector3 ToVector(Color color) => new(color.R, color.G, color.B);

    private void Set(string name, float value) => gl.Uniform1(PlaceOf(name), value);

    private void Set(string name, Vector2 value) => gl.Uniform2(PlaceOf(name), value.X, value.Y);

    private void Set(string name, Vector3 value) => gl.Uniform3(PlaceOf(name), value.X, value.Y, value.Z);

    private void Set(string name, Vector4 value) => gl.Uniform4(PlaceOf(name), value.X, value.Y, value.Z, value.W);

    private void Set(string name, Matrix4x4 value) => gl.UniformMatrix4(PlaceOf(name), 1, false, (float*)&value);

    /// <summary>-1, which does no harm, for what the shader doesn't use.</summary>
    private int PlaceOf(string name)
    {
        if (!places.TryGetValue(name, out var place))
            places[name] = place = gl.GetUniformLocation(program, name);
        return place;
    }

    private static string Read(string name)
    {
        using var text = new StreamReader(typeof(CardProgram).Assembly.GetManifestResourceStream(name)!);
        return text.ReadToEnd();
    }

    private void Attach(ShaderType type, string code, string name)
    {
        var part = gl.CreateShader(type);
        gl.ShaderSource(part, code);
        gl.CompileShader(part);
        if (gl.GetShader(part, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"{name}: {gl.GetShaderInfoLog(part)}");

        gl.AttachShader(program, part);
        gl.DeleteShader(part);
    }

    /// <summary>Lists what materials can set: all names with an underscore or a capital letter in front.</summary>
    private void FindValues()
    {
        var count = gl.GetProgram(program, ProgramPropertyARB.ActiveUniforms);
        for (var i = 0u; i < count; i++)
        {
            var name = gl.GetActiveUniform(program, i, out var size, out var type);
            if (name[0] != '_' && !char.IsUpper(name[0]))
                continue;

            var place = gl.GetUniformLocation(program, name);
            if (type != UniformType.Sampler2D)
            {
                values.Add(new Value(gl, program, name, place, type, size));
                continue;
            }

            gl.Uniform1(place, pictures.Count);
            pictures.Add(new Picture(name, pictures.Count));
        }
    }

    private sealed record Picture(string Name, int Unit)
    {
        public Texture Choose(Look look, ShaderValues? own, ShaderValues? shared)
        {
            if (Name == ShaderValues.MainTexture)
                return look.Texture;

            var values = own != null && own.Has(Name) ? own : shared != null && shared.Has(Name) ? shared : Shader.Globals;
            var chosen = values.GetTexture(Name);
            return chosen != null ? chosen : Texture.White;
        }
    }

    /// <summary>A number, vector or array of a shader. It remembers what the card has, since telling it costs time.</summary>
    private sealed class Value
    {
        private const string PlacedEnding = "_ST";

        private readonly string name;
        private readonly string? placedTexture; // whose tiling and offset it is
        private readonly int place;
        private readonly UniformType type;
        private readonly int size;
        private readonly Vector4 standard;
        private Vector4 current;

        public Value(GL gl, uint program, string name, int place, UniformType type, int size)
        {
            (this.name, this.place, this.type, this.size) = (name.Replace("[0]", ""), place, type, size);
            placedTexture = name.EndsWith(PlacedEnding, StringComparison.Ordinal) ? name[..^PlacedEnding.Length] : null;
            var read = default(Vector4);
            if (type != UniformType.FloatMat4)
                gl.GetUniform(program, place, (float*)&read);
            (standard, current) = (read, read);
        }

        public void Set(GL gl, ShaderValues? own, ShaderValues? shared)
        {
            if (size > 1 || type == UniformType.FloatMat4)
            {
                SetArray(gl, own, shared);
                return;
            }

            if (!TryGet(own, out var wanted) && !TryGet(shared, out wanted) && !TryGet(Shader.Globals, out wanted))
                wanted = standard;
            if (wanted == current)
                return;

            current = wanted;
            switch (type)
            {
                case UniformType.Float:
                    gl.Uniform1(place, wanted.X);
                    break;
                case UniformType.Int or UniformType.Bool:
                    gl.Uniform1(place, (int)wanted.X);
                    break;
                case UniformType.FloatVec2:
                    gl.Uniform2(place, wanted.X, wanted.Y);
                    break;
                case UniformType.FloatVec3:
                    gl.Uniform3(place, wanted.X, wanted.Y, wanted.Z);
                    break;
                default:
                    gl.Uniform4(place, wanted.X, wanted.Y, wanted.Z, wanted.W);
                    break;
            }
        }

        private bool TryGet(ShaderValues? values, out Vector4 found)
        {
            found = default;
            if (values == null || values.IsEmpty)
                return false;
            if (values.TryGet(name, out found))
                return true;
            if (placedTexture == null || !values.Has(placedTexture))
                return false;

            var texture = values.GetPlacedTexture(placedTexture);
            found = new Vector4(texture.Tiling, texture.Offset.X, texture.Offset.Y);
            return true;
        }

        private void SetArray(GL gl, ShaderValues? own, ShaderValues? shared)
        {
            var wanted = own != null && own.Has(name) ? own.GetVectors(name)
                : shared != null && shared.Has(name) ? shared.GetVectors(name)
                : Shader.Globals.GetVectors(name);
            if (wanted.IsEmpty)
                return;

            fixed (Vector4* first = wanted)
            {
                if (type == UniformType.FloatMat4)
                    gl.UniformMatrix4(place, 1, false, (float*)first);
                else
                    gl.Uniform4(place, (uint)Math.Min(size, wanted.Length), (float*)first);
            }
        }
    }
}
