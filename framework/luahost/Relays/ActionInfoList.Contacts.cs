using Engine;

// Whom the object meets, as far as scripts want to know.
public sealed partial class ActionInfoList
{
    public bool isTriggerCollide = true;

    /// <summary>Leaves out those with the same tag.</summary>
    public bool isTriggerTeam;
    public bool isTriggerCollideByHasOrganBase;
    public List<string> excludeTriggerOrganTypes = [];

    [NotStored]
    public MemberEventHandler? OnMemberEvent;

    public delegate void MemberEventHandler(string eventName, SceneObject member, SceneObject target, OrganBaseComponent? targetOrgan, object? otherCollision, object? otherCollider);

    public void RegisterMemberEventHandler(MemberEventHandler handler) => OnMemberEvent += handler;

    public void UnRegisterMemberEventHandler(MemberEventHandler handler) => OnMemberEvent -= handler;

    public void OnMemberCollisionEnter(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, object? otherCollision, object? otherCollider) =>
        OnMemberEvent?.Invoke("OnCollisionEnter", runner, target, targetOrgan, otherCollision, otherCollider);

    public void OnMemberCollisionExit(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, object? otherCollision, object? otherCollider) =>
        OnMemberEvent?.Invoke("OnCollisionExit", runner, target, targetOrgan, otherCollision, otherCollider);

    public void OnMemberTriggerEnter(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, object? otherCollision, object? otherCollider) =>
        OnMemberEvent?.Invoke("OnTriggerEnter", runner, target, targetOrgan, otherCollision, otherCollider);

    public bool IsNeedTrigerCollide(string componentType) => !excludeTriggerOrganTypes.Contains(componentType);

    /// <summary>The first kind of an organ decides.</summary>
    public bool IsNeedTrigerComponent(OrganBaseComponent? component) =>
        component == null || component.componentSet.Count == 0 || IsNeedTrigerCollide(component.componentSet[0].componentType);
}
