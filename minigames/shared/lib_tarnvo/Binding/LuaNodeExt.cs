using BraskG;
using Engine;
using Scripting;

namespace lib_Tarnvo;

/// <summary>How scripts find each other's components: <c>car:GetLuaCompInParent("road")</c>. The one who asks isn't found.</summary>
public static class LuaNodeExt
{
    public static LuaNode? GetLuaNode(this SceneObject owner) => owner.Find<LuaNode>();

    public static LuaNode? GetLuaNode(this Component member) => member.Find<LuaNode>();

    public static LuaData? GetLuaData(this SceneObject owner) => owner.Find<LuaData>();

    public static LuaData? GetLuaLuaData(this Component member) => member.Find<LuaData>();

    public static BraskReferCollection? GetBraskReferCollection(this SceneObject owner) => owner.Find<BraskReferCollection>();

    public static BraskReferCollection? GetBraskReferCollection(this Component member) => member.Find<BraskReferCollection>();

    public static ScriptTable? GetLuaComp(this SceneObject owner) => CompOf(owner.Find<LuaNode>());

    public static ScriptTable? GetLuaComp(this Component member) => CompOf(member.Find<LuaNode>());

    public static ScriptTable? GetLuaComp(this SceneObject owner, string name) => First(owner, name, In.Self);

    public static ScriptTable? GetLuaComp(this Component member, string name) => First(member.Object, name, In.Self, member);

    public static List<ScriptTable?> GetLuaComps(this SceneObject owner, string name) => All(owner, name, In.Self);

    public static List<ScriptTable?> GetLuaComps(this Component member, string name) => All(member.Object, name, In.Self, member);

    public static ScriptTable? GetLuaCompInChildren(this SceneObject owner, string name) => First(owner, name, In.Children);

    public static ScriptTable? GetLuaCompInChildren(this Component member, string name) => First(member.Object, name, In.Children, member);

    public static List<ScriptTable?> GetLuaCompsInChildren(this SceneObject owner, string name) => All(owner, name, In.Children);

    public static List<ScriptTable?> GetLuaCompsInChildren(this Component member, string name) => All(member.Object, name, In.Children, member);

    public static ScriptTable? GetLuaCompInParent(this SceneObject owner, string name) => First(owner, name, In.Parents);

    public static ScriptTable? GetLuaCompInParent(this Component member, string name) => First(member.Object, name, In.Parents, member);

    public static List<ScriptTable?> GetLuaCompsInParent(this SceneObject owner, string name) => All(owner, name, In.Parents);

    public static List<ScriptTable?> GetLuaCompsInParent(this Component member, string name) => All(member.Object, name, In.Parents, member);

    private static ScriptTable? CompOf(LuaNode? node) => node != null ? node.luaComp : null;

    private static ScriptTable? First(SceneObject start, string name, In where, Component? asking = null) =>
        CompOf(Matches(start, name, where, asking).FirstOrDefault());

    private static List<ScriptTable?> All(SceneObject start, string name, In where, Component? asking = null) =>
        [.. Matches(start, name, where, asking).Select(node => node.luaComp)];

    private static IEnumerable<LuaNode> Matches(SceneObject start, string name, In where, Component? asking) =>
        start.FindAll<LuaNode>(where).Where(node => node != asking && node.luaName == name);
}
