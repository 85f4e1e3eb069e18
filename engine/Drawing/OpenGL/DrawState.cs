using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The card's settings for blending, depth, stencil and clipping, changed only where they differ from the last ones.</summary>
internal sealed class DrawState(GL gl)
{
    private (Blend Blend, Sides Sides, Compare DepthTest, bool WritesDepth, bool Invisible)? surface;
    private Stencil? stencil;
    private Rect? clip;

    /// <summary>Whether anything has been drawn since the last clearing that would stop what lies behind it.</summary>
    private bool hasDepths;
    private bool hasMarks;

    /// <summary>Begins a camera's picture.</summary>
    public void Begin(in View view)
    {
        var cleared = default(ClearBufferMask);
        if (view.Clear == ClearMode.Color)
            cleared |= ClearBufferMask.ColorBufferBit;
        if (view.Clear != ClearMode.Nothing && hasDepths)
            cleared |= ClearBufferMask.DepthBufferBit;
        if (view.Clear != ClearMode.Nothing && hasMarks)
            cleared |= ClearBufferMask.StencilBufferBit;
        if (cleared == 0)
            return;

        // These settings hold for clearing too.
        Clip(default);
        Set(Blend.Alpha, Sides.Both, Compare.Always, writesDepth: true, invisible: false);
        gl.StencilMask(255);
        stencil = null;
        gl.ClearColor(view.Background.R, view.Background.G, view.Background.B, 1);
        gl.Clear(cleared);
        if (view.Clear != ClearMode.Nothing)
            hasDepths = hasMarks = false;
    }

    /// <summary>Lifts the limits that would also hold for copying the picture.</summary>
    public void End()
    {
        Clip(default);
        Set(Blend.Alpha, Sides.Both, Compare.Always, writesDepth: false, invisible: false);
    }

    /// <summary>A new buffer holds nobody knows what.</summary>
    public void Forget() => hasDepths = hasMarks = true;

    public void Use(Look look)
    {
        var material = look.Material;
        Clip(look.Cut.Clip);
        Mark(look.Cut.Stencil.IsOff && material != null ? material.Stencil : look.Cut.Stencil);
        if (material == null)
            Set(Blend.Alpha, Sides.Both, Compare.LessOrEqual, writesDepth: false, look.Cut.Invisible);
        else
            Set(material.BlendInUse, material.Sides, material.DepthTest, material.IsSolid, look.Cut.Invisible);
    }

    private static GLEnum Translate(Compare compare) => compare switch
    {
        Compare.Never => GLEnum.Never,
        Compare.Less => GLEnum.Less,
        Compare.Equal => GLEnum.Equal,
        Compare.LessOrEqual => GLEnum.Lequal,
        Compare.Greater => GLEnum.Greater,
        Compare.NotEqual => GLEnum.Notequal,
        Compare.GreaterOrEqual => GLEnum.Gequal,
        _ => GLEnum.Always,
    };

    private void Clip(Rect wanted)
    {
        if (clip == wanted)
            return;

        clip = wanted;
        Switch(EnableCap.ScissorTest, wanted != default);
        if (wanted == default)
            return;

        var (left, bottom) = ((int)MathF.Round(wanted.X), (int)MathF.Round(wanted.Y));
        var (right, top) = ((int)MathF.Round(wanted.Max.X), (int)MathF.Round(wanted.Max.Y));
        gl.Scissor(left, bottom, (uint)Math.Max(right - left, 0), (uint)Math.Max(top - bottom, 0));
    }

    private void Mark(Stencil wanted)
    {
        hasMarks |= wanted.Pass != StencilAction.Keep;
        if (stencil == wanted)
            return;

        stencil = wanted;
        Switch(EnableCap.StencilTest, !wanted.IsOff);
        if (wanted.IsOff)
            return;

        gl.StencilFunc((StencilFunction)Translate(wanted.Compare), wanted.Reference, (uint)wanted.ReadMask);
        gl.StencilMask((uint)wanted.WriteMask);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, wanted.Pass switch
        {
            StencilAction.Zero => StencilOp.Zero,
            StencilAction.Replace => StencilOp.Replace,
            _ => StencilOp.Keep,
        });
    }

    private void Set(Blend blend, Sides sides, Compare depthTest, bool writesDepth, bool invisible)
    {
        // With nothing to hide it, all passes, and the test would only cost time.
        if (!hasDepths && !writesDepth && depthTest is Compare.LessOrEqual or Compare.Less)
            depthTest = Compare.Always;
        hasDepths |= writesDepth;
        if (surface == (blend, sides, depthTest, writesDepth, invisible))
            return;

        surface = (blend, sides, depthTest, writesDepth, invisible);
        Set(blend);
        Switch(EnableCap.DepthTest, writesDepth || depthTest != Compare.Always);
        gl.DepthFunc((DepthFunction)Translate(depthTest));
        gl.DepthMask(writesDepth);
        Switch(EnableCap.CullFace, sides is Sides.Front or Sides.Back);
        gl.CullFace(sides == Sides.Back ? GLEnum.Front : GLEnum.Back);
        gl.ColorMask(!invisible, !invisible, !invisible, !invisible);
    }

    private void Set(Blend blend)
    {
        Switch(EnableCap.Blend, blend != Blend.None);
        var (from, to) = blend switch
        {
            Blend.Add => (BlendingFactor.SrcAlpha, BlendingFactor.One),
            Blend.Multiply => (BlendingFactor.DstColor, BlendingFactor.OneMinusSrcAlpha),
            Blend.Premultiplied => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
            _ => (BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha),
        };
        gl.BlendFuncSeparate(from, to, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    private void Switch(EnableCap setting, bool on)
    {
        if (on)
            gl.Enable(setting);
        else
            gl.Disable(setting);
    }
}
