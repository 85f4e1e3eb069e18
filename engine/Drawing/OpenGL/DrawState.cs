using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The card's settings for blending, depth, stencil and clipping, changed only where they differ from the last ones.</summary>
internal sealed class DrawState(GL gl)
{
    private (Blend Blend, Sides Sides, Compare DepthTest, bool WritesDepth, bool Invisible)? surface;
    private Stencil? stencil;
    private Rect? clip;
    private PictureBuffer target = null!;

    /// <summary>Begins a camera's picture.</summary>
    public void Begin(in View view, PictureBuffer into)
    {
        target = into;
        var area = view.Area == default ? new Rect(0, 0, target.Width, target.Height) : view.Area;
        var (left, bottom, width, height) = PixelsOf(area);
        gl.Viewport(left, bottom, width, height);
        gl.FrontFace(target.IsTexture ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        if (view.Clear != ClearMode.Nothing)
            Clear(view);
    }

    /// <summary>Lifts the limits that would also hold for copying the picture.</summary>
    public void End()
    {
        Clip(default);
        Set(Blend.Alpha, Sides.Both, Compare.Always, writesDepth: false, invisible: false);
    }

    /// <summary>Begins a map of depths.</summary>
    public void BeginShadows()
    {
        Clip(default);
        Mark(default);
        gl.FrontFace(FrontFaceDirection.CW);
        Apply((Blend.None, Sides.Front, Compare.LessOrEqual, true, false));
    }

    public void Use(in DrawItem item)
    {
        var look = item.Look;
        var material = look.Material;
        Clip(look.Cut.Clip);
        Mark(look.Cut.Stencil.IsOff && material != null ? material.Stencil : look.Cut.Stencil);
        if (material == null)
        {
            Set(Blend.Alpha, Sides.Both, Compare.LessOrEqual, writesDepth: false, look.Cut.Invisible);
            return;
        }

        var sides = material.Sides == Sides.Usual && item.IsMesh && material.WritesDepth ? Sides.Front : material.Sides;
        if (item.IsMirrored && sides is Sides.Front or Sides.Back)
            sides = sides == Sides.Front ? Sides.Back : Sides.Front;
        Set(material.BlendInUse, sides, material.DepthTest, material.WritesDepth, look.Cut.Invisible);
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

    private void Clear(in View view)
    {
        var cleared = view.Clear == ClearMode.Color ? ClearBufferMask.ColorBufferBit : 0;
        if (target.HasDepths)
            cleared |= ClearBufferMask.DepthBufferBit;
        if (target.HasMarks)
            cleared |= ClearBufferMask.StencilBufferBit;
        if (cleared == 0)
            return;

        // These settings hold for clearing too.
        Clip(view.Area);
        Apply((Blend.Alpha, Sides.Both, Compare.Always, true, false));
        gl.StencilMask(255);
        stencil = null;
        gl.ClearColor(view.Background.R, view.Background.G, view.Background.B, target.IsTexture ? view.Background.A : 1);
        gl.Clear(cleared);
        if (view.Area == default)
            target.HasDepths = target.HasMarks = false;
    }

    private (int Left, int Bottom, uint Width, uint Height) PixelsOf(Rect area)
    {
        var (left, bottom) = ((int)MathF.Round(area.X), (int)MathF.Round(area.Y));
        var (right, top) = ((int)MathF.Round(area.Max.X), (int)MathF.Round(area.Max.Y));
        return (left, target.IsTexture ? target.Height - top : bottom, (uint)Math.Max(right - left, 0), (uint)Math.Max(top - bottom, 0));
    }

    private void Clip(Rect wanted)
    {
        if (clip == wanted)
            return;

        clip = wanted;
        Switch(EnableCap.ScissorTest, wanted != default);
        if (wanted == default)
            return;

        var (left, bottom, width, height) = PixelsOf(wanted);
        gl.Scissor(left, bottom, width, height);
    }

    private void Mark(Stencil wanted)
    {
        if (wanted.Pass != StencilAction.Keep)
            target.HasMarks = true;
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
        // With nothing that could hide it, all passes, and the test would only cost time.
        if (!target.HasDepths && !writesDepth && depthTest is Compare.LessOrEqual or Compare.Less)
            depthTest = Compare.Always;
        target.HasDepths |= writesDepth;
        Apply((blend, sides, depthTest, writesDepth, invisible));
    }

    private void Apply((Blend Blend, Sides Sides, Compare DepthTest, bool WritesDepth, bool Invisible) wanted)
    {
        if (surface == wanted)
            return;

        surface = wanted;
        Set(wanted.Blend);
        Switch(EnableCap.DepthTest, wanted.WritesDepth || wanted.DepthTest != Compare.Always);
        gl.DepthFunc((DepthFunction)Translate(wanted.DepthTest));
        gl.DepthMask(wanted.WritesDepth);
        Switch(EnableCap.CullFace, wanted.Sides is Sides.Front or Sides.Back);
        gl.CullFace(wanted.Sides == Sides.Back ? GLEnum.Front : GLEnum.Back);
        gl.ColorMask(!wanted.Invisible, !wanted.Invisible, !wanted.Invisible, !wanted.Invisible);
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
