using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>Whether a part of a HUD that blinks at little life is always seen, or only then.</summary>
public enum ShowModel
{
    Unknown = 0,
    Always = 1,
    Trigger = 2,
}

/// <summary>A part of a HUD that blinks at little life, if its material knows how.</summary>
public sealed class GraphicShowType
{
    public ShowModel showModel;
    public Graphic? graphic;

    /// <summary>Its usual material, and the copy that blinks.</summary>
    [NotStored]
    public Material? defMaterial;

    [NotStored]
    public Material? material;
}

// The icons of buffs, and what marks those with full power or little life.
public partial class BattleHud
{
    private const string BlinkValue = "_UseUIBlink";
    private const string BlinkKeyword = "UI_BLINK";

    public List<GraphicShowType> hpBlinkGraphics = [];

    /// <summary>Those that have blinked in this battle, by what is seen of them.</summary>
    public Dictionary<Graphic, GraphicShowType> hpBlinkDefSetting =>
        hpBlinkGraphics.Where(static part => part.graphic != null && part.material != null).ToDictionary(static part => part.graphic!);

    /// <summary>What is seen of each actor's buffs.</summary>
    public Dictionary<uint, Dictionary<int, (SceneObject Icon, int Count)>> buffs { get; } = [];

    /// <summary>What is seen while power is full.</summary>
    public SceneObject? effect { get; private set; }

    public SceneObject? hpWarningEffect { get; private set; }

    public bool isHpBlinking { get; private set; }

    private bool IsHpLow => (float)(hp / data!.hp_max) < Style.hpWarningMinLimit;

    /// <summary>A buff that is there already counts once more.</summary>
    public void AddBuff(Role role, int buffID, string? icon)
    {
        if (FindBuff(role.id, buffID) is { } known)
        {
            ShowBuff(role.id, buffID, known.Icon, icon, known.Count + 1);
            return;
        }

        var place = manager != null && manager.buffListDict.TryGetValue(role.position, out var own) ? own : buffList;
        var shown = Style.buffTemplate == null ? null : SceneObjectPool.GetTemplatePoolSceneObject(Style.buffTemplate, PoolType.BuffIcon, place, instantiateInWorldSpace: false);
        if (shown == null)
            return;

        shown.Transform.LocalScale = Vector3.One;
        shown.Active = true;
        ShowBuff(role.id, buffID, shown, icon, 1);
    }

    public void RemoveBuff(uint roleID, int buffID)
    {
        if (FindBuff(roleID, buffID) is not { } known)
            return;

        if (known.Count > 1)
        {
            ShowBuff(roleID, buffID, known.Icon, null, known.Count - 1);
            return;
        }

        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffIcon, known.Icon);
        buffs[roleID].Remove(buffID);
    }

    public void ClearAllBuff()
    {
        foreach (var (icon, _) in buffs.Values.SelectMany(static own => own.Values))
            SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffIcon, icon);
        buffs.Clear();
    }

    public void RefreshMpEffect()
    {
        if (data == null || mp >= data.mp_max == (effect != null))
            return;

        if (effect != null)
        {
            SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.MpEffect, effect);
            effect = null;
            return;
        }

        effect = ShowEffect(Style.mpEffect, PoolType.MpEffect, Style.mpEffectOffset);
        if (effect != null)
            BattleEvent.Raise(BattleEvent.OnBattleMpMaxCallback, tell => tell(this));
    }

    public void RefreshHpEffect()
    {
        if (data == null || data.hp_max <= 0)
            return;

        RefreshHPWarningEffect();
        RefreshHPWarningBlink();
    }

    public void RefreshHPWarningEffect()
    {
        if (Style.hpWarningEffect == null || IsHpLow == (hpWarningEffect != null))
            return;

        if (hpWarningEffect == null)
        {
            hpWarningEffect = ShowEffect(Style.hpWarningEffect, PoolType.HudEffect, Style.hpWarningEffectOffset);
            return;
        }

        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.HudEffect, hpWarningEffect);
        hpWarningEffect = null;
    }

    public void RefreshHPWarningBlink()
    {
        if (!Style.enableHpWarningBlink || IsHpLow == isHpBlinking)
            return;

        isHpBlinking = !isHpBlinking;
        foreach (var part in hpBlinkGraphics)
            if (part.graphic != null)
                Blink(part, part.graphic, isHpBlinking);
    }

    private static void Blink(GraphicShowType part, Graphic graphic, bool on)
    {
        if (part.showModel == ShowModel.Trigger)
            graphic.Object.Active = on;
        if (!on)
        {
            if (part.defMaterial != null)
                graphic.Material = part.defMaterial;
            return;
        }

        if (part.material == null)
        {
            if (graphic.Material == null || !graphic.Material.Values.Has(BlinkValue))
                return;

            part.defMaterial = graphic.Material;
            part.material = Assets.Copy(graphic.Material);
            part.material.Values.Set(BlinkValue, 1);
            part.material.SetKeyword(BlinkKeyword, true);
        }

        graphic.Material = part.material;
    }

    private SceneObject? ShowEffect(SceneObject? template, PoolType pool, Vector3 offset)
    {
        var shown = template != null ? SceneObjectPool.GetTemplatePoolSceneObject(template, pool, root != null ? root : Transform, instantiateInWorldSpace: false) : null;
        if (shown == null)
            return null;

        (shown.Transform.LocalPosition, shown.Transform.LocalScale, shown.Transform.LocalRotation) = (offset, new Vector3(100), Quaternion.Identity);
        shown.Active = true;
        return shown;
    }

    private void ClearEffects()
    {
        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.MpEffect, effect);
        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.HudEffect, hpWarningEffect);
        (effect, hpWarningEffect, isHpBlinking) = (null, null, false);
        foreach (var part in hpBlinkGraphics)
        {
            if (part.material == null)
                continue;

            if (part.graphic != null)
                Blink(part, part.graphic, on: false);
            part.material.Destroy();
            (part.material, part.defMaterial) = (null, null);
        }
    }

    private (SceneObject Icon, int Count)? FindBuff(uint role, int buff) =>
        buffs.TryGetValue(role, out var own) && own.TryGetValue(buff, out var known) ? known : null;

    private void ShowBuff(uint role, int buff, SceneObject shown, string? icon, int count)
    {
        if (!buffs.TryGetValue(role, out var own))
            buffs[role] = own = [];
        own[buff] = (shown, count);
        var image = shown.Find<Image>();
        var picture = icon != null && Style.buffIcons != null ? Style.buffIcons.GetSpriteByName(icon) : null;
        if (image != null && picture != null)
            image.Sprite = picture;
        var number = shown.Find<Text>(In.Children);
        if (number == null)
            return;

        number.Enabled = count > 1;
        number.Content = $"{count}";
    }
}
