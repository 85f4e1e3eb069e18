using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Effects that a card undoes at its next reset.</summary>
[Flags]
public enum CardResetting
{
    None = 0,
    AnimationSpeed = 1,
    CardColor = 2,
    CardDisslove = 4,
    Grayness = 8,
    SortingLayer = 16,
}

public sealed partial class Card
{
    private const string GrayKeyword = "GRAY_ON";
    private const string GraySwitch = "_EnableGray";
    private const string DissolveKeyword = "DISSOLVE_ON";
    private const string DissolveSwitch = "_UseDissolve";

    [NotStored]
    public CardResetting resetFlag;

    /// <summary>Whether a buff holds the figure still.</summary>
    internal bool IsFrozen { get; private set; }

    /// <summary>Takes the colours away, from 0 to 1.</summary>
    public void SetGrayness(float grayness)
    {
        SetNumber("_Grayness", grayness);
        SetKeyword(GrayKeyword, GraySwitch, grayness == 1);
    }

    /// <summary>Burns the card away, from 0 to 1.</summary>
    public void SetDissolve(float amount) => SetNumber("_SliceAmount", amount);

    public void SetDissolveSeed(Vector4 seed)
    {
        foreach (var list in materials.Values)
            foreach (var material in list)
                material.Values.Set("_BurnSeed", seed);
    }

    /// <summary>Switches a keyword on in the materials that have a value of the name <paramref name="uniform"/>.</summary>
    public void EnableKeyword(string keyword, string uniform) => SetKeyword(keyword, uniform, true);

    public void DisableKeyword(string keyword, string uniform) => SetKeyword(keyword, uniform, false);

    /// <summary>Tints figures and meshes in these layers.</summary>
    public void SetSpriteColor(Color color, LayerSet mask)
    {
        foreach (var part in spriteMeshes)
            if (IsIn(mask, part))
                BoneSpriteAccess.SetColor(part, color);
        foreach (var mesh in solids)
            if (IsIn(mask, mesh) && mesh.Material != null)
                mesh.Material.Values.Set("_Color", color);
    }

    /// <summary>Sets the opacity of all but particles in these layers; they keep their colours.</summary>
    public void SetSpriteAlpha(float alpha, LayerSet mask)
    {
        foreach (var part in spriteMeshes)
            if (IsIn(mask, part))
                BoneSpriteAccess.SetColor(part, BoneSpriteAccess.GetColor(part) with { A = alpha });
        foreach (var sprite in sprites)
            if (IsIn(mask, sprite))
                sprite.Color.A = alpha;
        foreach (var mesh in solids)
            if (IsIn(mask, mesh) && mesh.Material != null)
                mesh.Material.Values.Set("_Color", CardUtility.ColorOf(mesh.Material.Values) with { A = alpha });
    }

    /// <summary>Notes effects that the next <see cref="Reset"/> shall undo.</summary>
    public void MarkResetting(CardResetting value)
    {
        if (value == CardResetting.Grayness)
            EnableKeyword(GrayKeyword, GraySwitch);
        if (value == CardResetting.CardDisslove)
            EnableKeyword(DissolveKeyword, DissolveSwitch);
        resetFlag |= value;
    }

    public void Reset()
    {
        if (resetFlag.HasFlag(CardResetting.AnimationSpeed) && animator != null)
            animator.Speed = 1;
        if (resetFlag.HasFlag(CardResetting.CardColor))
            SetSpriteColor(Color.White, LayerSet.All);
        if (resetFlag.HasFlag(CardResetting.CardDisslove))
        {
            SetDissolve(0);
            DisableKeyword(DissolveKeyword, DissolveSwitch);
        }

        if (resetFlag.HasFlag(CardResetting.Grayness))
            SetGrayness(0);
        ResetSortingLayer();
        resetFlag = CardResetting.None;
    }

    public void ResetSortingLayer()
    {
        if (!resetFlag.HasFlag(CardResetting.SortingLayer))
            return;

        SetupSortingLayerName(SortingLayers.Default);
        resetFlag &= ~CardResetting.SortingLayer;
    }

    internal void Freeze(bool on)
    {
        IsFrozen = on;
        if (animator != null)
            animator.Speed = on ? 0 : 1;
    }

    /// <summary>Shows the figure as it begins, whatever it was doing or has been told to do.</summary>
    internal void Restart()
    {
        if (animator != null && animator.Controller != null)
            animator.Controller.Triggers.ForEach(animator.ResetTrigger);
        Object.Active = false; // who was hidden begins anew
        Object.Active = true;
    }

    /// <summary>Whether it is still there, and in one of the layers.</summary>
    private static bool IsIn(LayerSet mask, Renderer renderer) => renderer != null && mask.Contains(renderer.Object.Layer);

    private void SetNumber(string name, float number)
    {
        foreach (var list in materials.Values)
            foreach (var material in list)
                material.Values.Set(name, number);
    }

    private void SetKeyword(string keyword, string uniform, bool on)
    {
        foreach (var list in materials.Values)
            foreach (var material in list)
            {
                if (!material.Values.Has(uniform))
                    continue;

                material.Values.Set(uniform, on ? 1 : 0);
                material.SetKeyword(keyword, on);
            }
    }
}
