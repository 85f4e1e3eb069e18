using Engine;
using War.Battle;

/// <summary>Shows a hero on a screen, with a shadow that can be turned, stretched and faded.</summary>
public class UIHeroHelper : Component
{
    public int lightGroupIndex = 2;
    public Card? uiActorObj;
    public UIActorNode? node;
    public SceneObject? obj;
    public Card? objCard;
    public float ShadowAngle;
    public float ShadowLength;
    public float ShadowAlpha = 0.6f;

    /// <summary>The model with bones that throws the shadow.</summary>
    public MeshRenderer? meshRender;

    private float tempValue_angle = -1;
    private float tempValue_length = -1;
    private float tempValue_alpha = -1;

    public void PlayAnimator()
    {
        if (uiActorObj != null && node != null)
            node.AttachActor(uiActorObj.Object);
    }

    /// <summary>Makes changes of the shadow seen.</summary>
    public void ChangeShadow()
    {
        if (uiActorObj == null)
            return;

        FindActor(uiActorObj);
        if (meshRender == null)
            return;

        // Only shaders of shadows know these names.
        if (Changes(ref tempValue_angle, ShadowAngle))
            meshRender.Values.Set("_Shadow_Rotated", ShadowAngle);
        if (Changes(ref tempValue_length, ShadowLength))
            meshRender.Values.Set("_Shadow_Length", ShadowLength);
        if (Changes(ref tempValue_alpha, ShadowAlpha))
            meshRender.Values.Set("_Shadow_Color", Color.Black with { A = ShadowAlpha });
    }

    /// <summary>For who makes the screen; there is nothing to save while it is played.</summary>
    public void SaveData()
    {
    }

    protected override void OnStart()
    {
        if (uiActorObj != null)
            FindActor(uiActorObj);
    }

    private static bool Changes(ref float applied, float value)
    {
        var changes = applied != value;
        applied = value;
        return changes;
    }

    private void FindActor(Card actor)
    {
        if (obj != null && objCard != null && meshRender != null)
            return;

        obj = actor.Object;
        objCard = actor;
        meshRender = actor.FindAll<MeshRenderer>(In.AllChildren).Find(static mesh => mesh.Bones.Count > 0);
    }
}
