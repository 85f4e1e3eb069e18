using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The shaders that are on the graphics card: one program for each set of keywords.</summary>
internal sealed class ProgramStore(GL gl)
{
    private static readonly List<string> none = [];

    private readonly Dictionary<(Shader, int Keywords), Entry> stored = [];
    private Entry? current;
    private Matrix4x4 toClip;
    private int view;

    /// <summary>Begins a camera's picture.</summary>
    public void Begin(in Matrix4x4 viewToClip)
    {
        toClip = viewToClip;
        view++;
        current = null;
    }

    /// <summary>Makes the program for a look the one that draws.</summary>
    public CardProgram Use(Look look)
    {
        var material = look.Material;
        var isMask = look.Cut.Stencil.Pass != StencilAction.Keep;
        var entry = material != null
            ? Find(material.Found, material.Keywords, isMask)
            : Find(Shader.Get(Shader.Default), none, isMask);
        if (entry == current)
            return entry.Program;

        current = entry;
        entry.Program.Use();
        if (entry.View != view)
        {
            entry.Program.SetView(toClip);
            entry.View = view;
        }

        return entry.Program;
    }

    private Entry Find(Shader shader, List<string> keywords, bool isMask)
    {
        var hash = isMask ? 1 : 0;
        foreach (var keyword in keywords)
            hash = unchecked(hash + (string.GetHashCode(keyword, StringComparison.Ordinal) * 2)); // in any order
        if (stored.TryGetValue((shader, hash), out var found))
            return found;

        var defines = string.Concat(keywords.Order(StringComparer.Ordinal).Select(static keyword => $"#define {keyword}\n"));
        return stored[(shader, hash)] = new Entry(Build(shader, isMask ? defines + "#define MASK\n" : defines));
    }

    private CardProgram Build(Shader shader, string defines)
    {
        try
        {
            return new CardProgram(gl, shader, defines);
        }
        catch (InvalidOperationException error) when (shader.Name != Shader.Default)
        {
            Log.Error(error, "A shader can't be used");
            return new CardProgram(gl, Shader.Get(Shader.Default), defines);
        }
    }

    private sealed class Entry(CardProgram program)
    {
        public CardProgram Program => program;

        /// <summary>The last camera's picture in which it took part.</summary>
        public int View { get; set; }
    }
}
