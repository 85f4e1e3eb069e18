using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The shaders that are on the graphics card: one program for each set of keywords.</summary>
internal sealed class ProgramStore(GL gl, TextureStore textures, SunMap sunMap)
{
    private static readonly List<string> none = [];

    private readonly Dictionary<(Shader Shader, Needs Needs, int Keywords), CardProgram> stored = [];
    private CardProgram? current;
    private View view;
    private Matrix4x4 toClip;
    private int viewNumber;

    /// <summary>What a program has to do beside its shader's own work.</summary>
    [Flags]
    private enum Needs
    {
        None = 0,
        Plain = 1,
        Mask = 2,
        Shadows = 4,
        Lightmap = 8,
        Fog = 16,
    }

    /// <summary>Begins a camera's picture.</summary>
    public void Begin(in View newView, in Matrix4x4 viewToClip)
    {
        (view, toClip) = (newView, viewToClip);
        viewNumber++;
        current = null;
    }

    /// <summary>Makes the program for a look the one that draws, with all its values.</summary>
    public void Use(Look look)
    {
        var material = look.Material;
        var needs = (ReferenceEquals(look.Texture, Texture.White) ? Needs.Plain : 0)
            | (look.Cut.Stencil.Pass != StencilAction.Keep ? Needs.Mask : 0)
            | (view.FromSun != null && (look.Shadows & Shadows.Receive) != 0 ? Needs.Shadows : 0)
            | (SceneSettings.Current.Fog && material != null && material.Found.KnowsFog ? Needs.Fog : 0)
            | (HasLightmap(look.Values) || (material != null && HasLightmap(material.Values)) ? Needs.Lightmap : 0);
        var program = material != null
            ? Find(material.Found, needs, material.Keywords)
            : Find(Shader.Get(Shader.Default), needs, none);
        if (program != current)
        {
            current = program;
            program.Use();
            if (program.View != viewNumber)
                program.Begin(view, viewNumber, toClip, sunMap);
        }

        program.Apply(look, textures);
    }

    /// <summary>Makes the program for depths the one that draws.</summary>
    public void UseForShadows(in Matrix4x4 fromSun)
    {
        var program = Find(Shader.Get("Shadow"), Needs.Plain, none);
        program.Use();
        program.SetView(fromSun);
    }

    /// <summary>Builds the programs that a material needs most often: with a texture, without one, in the shadow.</summary>
    public void WarmUp(Material material)
    {
        foreach (var needs in new[] { Needs.None, Needs.Plain, Needs.Shadows, Needs.Plain | Needs.Shadows })
            Find(material.Found, needs, material.Keywords);
        current = null;
    }

    public void ForgetDestroyed()
    {
        foreach (var (key, program) in stored)
        {
            if (!key.Shader.IsDestroyed)
                continue;

            program.Dispose();
            stored.Remove(key);
        }
    }

    private static bool HasLightmap(ShaderValues? values) => values != null && !values.IsEmpty && values.Has("_Lightmap");

    private CardProgram Find(Shader shader, Needs needs, List<string> keywords)
    {
        var hash = 0;
        foreach (var keyword in keywords)
            hash = unchecked(hash + string.GetHashCode(keyword, StringComparison.Ordinal)); // in any order
        if (!stored.TryGetValue((shader, needs, hash), out var found))
            stored[(shader, needs, hash)] = found = Build(shader, needs, keywords);
        return found;
    }

    private static string Define(Needs needs, List<string> keywords)
    {
        var names = keywords.ToList();
        foreach (var need in Enum.GetValues<Needs>())
            if (need != Needs.None && needs.HasFlag(need))
                names.Add(need.ToString().ToUpperInvariant());
        return string.Concat(names.Select(static name => $"#define {name}\n"));
    }

    private CardProgram Build(Shader shader, Needs needs, List<string> keywords)
    {
        try
        {
            return new CardProgram(gl, shader, Define(needs, keywords));
        }
        catch (InvalidOperationException error) when (shader.Name != Shader.Default || keywords.Count > 0)
        {
            Log.Error(error, "A shader can't be used");
            return new CardProgram(gl, Shader.Get(Shader.Default), Define(needs, none));
        }
    }
}
