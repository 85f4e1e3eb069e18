using Engine;
using War.Common;

namespace War.Game;

/// <summary>A building of a map, which can pulse and blink.</summary>
public sealed class GameItem : MapObject
{
    public int mType;

    [NotStored]
    public Action<int>? onTouchItem;

    // What runs now: see StartScaleEffect and SetSelected.
    [NotStored]
    public float m_ScaleFactor;

    [NotStored]
    public float m_ScaleMax;

    [NotStored]
    public float m_ScaleDelay;

    [NotStored]
    public float m_ColorFactor;

    [NotStored]
    public float m_ColorMin;

    [NotStored]
    public float m_ColorDelay;

    [NotStored]
    public Routine? m_ScaleRoutine;

    [NotStored]
    public Routine? m_BlinkRoutine;

    public enum ItemType
    {
        MainBattle = 1,
        TowerBattle,
        BravePractice,
        XianzhiTree,
        CallFazheng,
        CreateFazheng,
        DimondFazheng,
        SkillZhenfa,
        ActivityCopy,
        TimeLimitActivity,
        RewardPool,
        MarketHouse,
        DrinkHouse,
        MatchPlace,
        SuspendedIsland,
        Dungeon,
        Decompose,
        MAX,
        MatchPlaceReward,
    }

    public int iType
    {
        get => mType;
        set => mType = value;
    }

    public override void OnTouched() => onTouchItem?.Invoke(mType);

    /// <summary>Grows up to max times its size and back, once.</summary>
    /// <param name="factor">The part of its size that each step adds.</param>
    /// <param name="delay">Seconds between steps.</param>
    public void StartScaleEffect(float factor, float max, float delay)
    {
        if (m_ScaleTransform == null)
            return;

        (m_ScaleFactor, m_ScaleMax, m_ScaleDelay) = (factor, max, delay);
        m_ScaleRoutine?.Stop();
        m_ScaleRoutine = LastingRoutine.Start(this, ScaleEffect());
    }

    /// <summary>Blinks between opaque and min, or ends it.</summary>
    /// <param name="factor">The part of its opacity that each step takes or adds.</param>
    /// <param name="delay">Seconds between steps.</param>
    public void SetSelected(bool sel, float factor, float min, float delay)
    {
        if (m_Renderer == null)
            return;

        (m_ColorFactor, m_ColorMin, m_ColorDelay) = (factor, min, delay);
        m_BlinkRoutine?.Stop();
        if (sel)
            m_BlinkRoutine = LastingRoutine.Start(this, ColorEffect());
        else
            m_Renderer.Color = Color.White;
    }

    public IEnumerator<Wait> ScaleEffect()
    {
        var size = 1f;
        var isRising = true;
        while (true)
        {
            size += isRising ? m_ScaleFactor : -m_ScaleFactor;
            if (size < 1)
                break;

            if (isRising && size > m_ScaleMax)
                (size, isRising) = (m_ScaleMax, false);
            m_ScaleTransform!.LocalScale = m_LocalScale * size;
            yield return Wait.Seconds(m_ScaleDelay);
        }

        m_ScaleTransform!.LocalScale = m_LocalScale;
    }

    public IEnumerator<Wait> ColorEffect()
    {
        var opacity = 1f;
        var isRising = false;
        while (true)
        {
            opacity += isRising ? m_ColorFactor : -m_ColorFactor;
            if (isRising ? opacity > 1 : opacity < m_ColorMin)
                (opacity, isRising) = (isRising ? 1 : m_ColorMin, !isRising);
            Fade(opacity);
            yield return Wait.Seconds(m_ColorDelay);
        }
    }

    protected override void OnDestroy() => onTouchItem = null;

    /// <summary>In sixteen steps.</summary>
    private void Fade(float opacity)
    {
        var bytes = m_Renderer!.Color.ToBytes();
        var alpha = (uint)(byte)(((int)(opacity * 15) << 4) | (int)((bytes >> 24) & 15));
        m_Renderer.Color = Color.FromBytes((bytes & 0xFFFFFF) | (alpha << 24));
    }
}
