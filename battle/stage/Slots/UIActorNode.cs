using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Shows an actor on a screen, where it sways gently.</summary>
public sealed class UIActorNode : BattleActorNode
{
    /// <summary>How far it turns about each axis, in degrees.</summary>
    public float maxAngleX = 2;
    public float maxAngleY = 5;
    public float maxAngleZ = 1;

    /// <summary>In radians a second.</summary>
    public float speed = MathF.PI / 2;
    public bool allowRotate = true;
    public List<SceneObject> Backgrounds = [];

    public void SetMaskScale(float x, float y)
    {
        if (Mask != null)
            Mask.Transform.LocalScale = new Vector3(x, y, 1);
    }

    public void SetMaskEnable(bool enable) => maskedLayer = enable ? LayerSet.All : LayerSet.None;

    public void SetEffectEnable(bool enable) =>
        showLayer = enable ? LayerSet.All : LayerSet.Of("BattleActorModel", "BattleActorModelBg");

    public void SetBackgroudActive(bool active)
    {
        allowRotate = active;
        showLayer = active ? LayerSet.All : LayerSet.Of("BattleActorModel", "BattleActorEffect");
        maskedLayer = active ? LayerSet.All : LayerSet.None;
        if (!active)
            Transform.Rotation = Quaternion.Identity;
    }

    /// <summary>Shows one more of the backgrounds; a number below 0 hides them all.</summary>
    public void SetBackgroundActive(int index)
    {
        if (index >= 0)
            Backgrounds[index].Active = true;
        else
            Backgrounds.ForEach(static background => background.Active = false);
    }

    /// <summary>Lets the actor make its entrance.</summary>
    public void AttackTrigger(bool play)
    {
        if (play)
            StartRoutine(Enter());
    }

    /// <summary>For patches, as screens call it when they let go of their pictures.</summary>
    public void RealesTexure()
    {
    }

    protected override void OnUpdate()
    {
        if (card == null || !allowRotate)
            return;

        var sway = MathF.Sin((float)Time.Now * speed);
        Transform.Rotation = Euler.ToRotation(new Vector3(maxAngleX, maxAngleY, maxAngleZ) * sway);
    }

    private IEnumerator<Wait> Enter()
    {
        yield return Wait.Frame;
        if (card != null && card.animator != null)
            card.animator.SetTrigger("chuchang");
    }
}
