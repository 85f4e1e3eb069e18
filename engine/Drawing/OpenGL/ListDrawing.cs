using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Draws lists: shapes and meshes, in their order, with as few calls as their looks allow.</summary>
internal sealed class ListDrawing
{
    // Our depths go from 0 to 1, those of OpenGL from -1 to 1.
    private static readonly Matrix4x4 depthToOpenGL = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    private readonly GL gl;
    private readonly TextureStore textures;
    private readonly ProgramStore programs;
    private readonly DrawState state;
    private readonly ShapeBatch shapes;
    private readonly MeshStore meshes;
    private readonly SunMap sunMap;
    private readonly CardStore<RenderTexture, PictureBuffer> targets = new(static buffer => buffer.Dispose());

    public ListDrawing(GL gl)
    {
        this.gl = gl;
        textures = new TextureStore(gl);
        state = new DrawState(gl);
        shapes = new ShapeBatch(gl);
        meshes = new MeshStore(gl);
        sunMap = new SunMap(gl);
        programs = new ProgramStore(gl, textures, sunMap);
    }

    /// <param name="screen">What is drawn into, unless the view has a target.</param>
    public void Draw(in View view, DrawList list, PictureBuffer screen)
    {
        if (view.FromSun is { } fromSun)
            DrawShadows(fromSun, list);

        var target = view.Target != null ? BufferOf(view.Target) : screen;
        target.Bind();
        state.Begin(view, target);
        programs.Begin(view, view.ToClip * depthToOpenGL * Matrix4x4.CreateScale(1, target.IsTexture ? -1 : 1, 1));
        var (first, end) = list.RangeOf(view.Part);
        for (var next = first; next < end;)
        {
            var item = list[next];
            if (item.IsOnlyShadow)
            {
                next++;
                continue;
            }

            state.Use(item);
            programs.Use(item.Look);
            next = item.IsMesh ? meshes.Draw(list, next) : shapes.Draw(list, next);
        }

        state.End();
    }

    public void Read(RenderTexture texture) => BufferOf(texture).Read(texture.Pixels);

    public void WarmUp(Material material) => programs.WarmUp(material);

    /// <inheritdoc cref="CardStore{TObject, TStored}.FreeUnowned"/>
    public void FreeUnowned()
    {
        targets.FreeUnowned();
        textures.FreeUnowned();
        meshes.FreeUnowned();
        programs.ForgetDestroyed();
    }

    public void GiveMemoryBack() => sunMap.GiveMemoryBack();

    private void DrawShadows(in Matrix4x4 fromSun, DrawList list)
    {
        if (!sunMap.IsOld(fromSun, MeshStore.SumOfCasters(list)))
            return;

        state.BeginShadows();
        sunMap.Begin(fromSun);
        programs.UseForShadows(fromSun * depthToOpenGL);
        meshes.DrawCasters(list);
    }

    private PictureBuffer BufferOf(RenderTexture texture)
    {
        if (!targets.TryGet(texture, out var buffer))
            targets[texture] = buffer = new PictureBuffer(gl, texture.Width, texture.Height, textures.NameOf(texture));
        return buffer;
    }
}
