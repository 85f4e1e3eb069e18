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

    private IEnumerable<Material> AllMaterials => materials.Values.SelectMany(static list => list);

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
        foreach (var material in AllMaterials)
            material.Values.Set("_BurnSeed", seed);
    }

    /// <summary>Switches a keyword on in the materials that have a value of the name <paramref name="uniform"/>.</summary>
    public void EnableKeyword(string keyword, string uniform) => SetKeyword(keyword, uniform, true);

    public void DisableKeyword(string keyword, string uniform) => SetKeyword(keyword, uniform, false);

    /// <summary>Tints figures and meshes in these layers.</summary>
    public void SetSpriteColor(Color color, LayerSet mask)
    {
        foreach (var part in InLayers(spriteMeshes, mask))
            BoneSpriteAccess.SetColor(part, color);
        foreach (var material in MeshMaterials(mask))
            material.Values.Set("_Color", color);
    }

    /// <summary>Sets the opacity of all but particles in these layers; they keep their colours.</summary>
    public void SetSpriteAlpha(float alpha, LayerSet mask)
    {
        foreach (var part in InLayers(spriteMeshes, mask))
            BoneSpriteAccess.SetColor(part, BoneSpriteAccess.GetColor(part) with { A = alpha });
        foreach (var sprite in InLayers(sprites, mask))
            sprite.Color.A = alpha;
        foreach (var material in MeshMaterials(mask))
            material.Values.Set("_Color", CardUtility.ColorOf(material.Values) with { A = alpha });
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

    /// <summary>Those that are still there and in one of the layers.</summary>
    private static IEnumerable<T> InLayers<T>(IEnumerable<T> renderers, LayerSet mask) where T : Renderer =>
        renderers.Where(renderer => renderer != null && mask.Contains(renderer.Object.Layer));

    private IEnumerable<Material> MeshMaterials(LayerSet mask) =>
        InLayers([.. meshes, .. skinnedMeshes], mask).Select(static mesh => mesh.Material).OfType<Material>();

    private void SetNumber(string name, float number)
    {
        foreach (var material in AllMaterials)
            material.Values.Set(name, number);
    }

    private void SetKeyword(string keyword, string uniform, bool on)
    {
        foreach (var material in AllMaterials)
        {
            if (!material.Values.Has(uniform))
                continue;

            material.Values.Set(uniform, on ? 1 : 0);
            material.SetKeyword(keyword, on);
        }
    }
}
