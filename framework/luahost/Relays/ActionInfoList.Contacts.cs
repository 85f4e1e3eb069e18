using Engine;

// Whom the object meets, as far as scripts want to know.
public sealed partial class ActionInfoList
{
    public bool isTriggerCollide = true;

    /// <summary>Leaves out those with the same tag.</summary>
    public bool isTriggerTeam;
    public bool isTriggerCollideByHasOrganBase;

    /// <summary>None, if it is null.</summary>
    public List<string>? excludeTriggerOrganTypes = [];

    [NotStored]
    public MemberEventHandler? OnMemberEvent;

    public delegate void MemberEventHandler(string eventName, SceneObject member, SceneObject target, OrganBaseComponent? targetOrgan, Contact3D? otherCollision, Collider3D? otherCollider);

    public void RegisterMemberEventHandler(MemberEventHandler handler) => OnMemberEvent += handler;

    public void UnRegisterMemberEventHandler(MemberEventHandler handler) => OnMemberEvent -= handler;

    public void OnMemberCollisionEnter(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, Contact3D? otherCollision, Collider3D? otherCollider) =>
        OnMemberEvent?.Invoke("OnCollisionEnter", runner, target, targetOrgan, otherCollision, otherCollider);

    public void OnMemberCollisionExit(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, Contact3D? otherCollision, Collider3D? otherCollider) =>
        OnMemberEvent?.Invoke("OnCollisionExit", runner, target, targetOrgan, otherCollision, otherCollider);

    public void OnMemberTriggerEnter(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, Contact3D? otherCollision, Collider3D? otherCollider) =>
        OnMemberEvent?.Invoke("OnTriggerEnter", runner, target, targetOrgan, otherCollision, otherCollider);

    public bool IsNeedTrigerCollide(string componentType) => excludeTriggerOrganTypes?.Contains(componentType) != true;

    /// <summary>The first kind of an organ decides.</summary>
    public bool IsNeedTrigerComponent(OrganBaseComponent? component) =>
        component == null || component.componentSet is not [{ } first, ..] || IsNeedTrigerCollide(first.componentType);

    public void OnCollisionExit(Contact3D contact)
    {
        if (Concerns(contact.Other.Object, out var organ))
            OnMemberCollisionExit(Object, contact.Other.Object, organ, contact, null);
    }

    public void OnTriggerEnter(Collider3D other)
    {
        if (Concerns(other.Object, out var organ))
            OnMemberTriggerEnter(Object, other.Object, organ, null, other);
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (Concerns(contact.Other.Object, out var organ))
            OnMemberCollisionEnter(Object, contact.Other.Object, organ, contact, null);
    }

    protected override void OnContactEnd3D(Contact3D contact) => OnCollisionExit(contact);

    protected override void OnTriggerBegin3D(Collider3D other) => OnTriggerEnter(other);

    protected override void OnDestroy() => OnMemberEvent = null;

    /// <param name="organ">The one that was met: on the object, or nearest above it.</param>
    private bool Concerns(SceneObject other, out OrganBaseComponent? organ)
    {
        organ = null;
        if (!isTriggerCollide || OnMemberEvent == null || (isTriggerTeam && Object.Tag == other.Tag))
            return false;

        organ = other.Find<OrganBaseComponent>(In.Parents);
        return (organ != null || !isTriggerCollideByHasOrganBase) && IsNeedTrigerComponent(organ);
    }
}
