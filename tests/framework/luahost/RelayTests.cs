using Engine;
using Vesk.MiniGameBase;
using War.Script;

namespace Framework.Tests;

public sealed class RelayTests : HostTest
{
    [Fact]
    public void Listeners_of_a_shared_clip_hear_their_own_events_only()
    {
        Write("walk.clip", """{ "Length": 1, "Loop": true, "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 0], [1, 1]] } } } }""");
        Write("walk.controller", """{ "Layers": [{ "Start": "walk", "States": { "walk": { "Clip": "walk.clip" } } }] }""");
        var walker = Template("""{ "name": "Walker", "Animator": { "Controller": "walk.controller" } }""");
        var (a, b) = (AnimEventListener.Get(Scene.Create(walker))!, AnimEventListener.Get(Scene.Create(walker))!);
        var heard = "";
        Assert.True(a.AddEvent("walk", 0.5f, () => heard += "a"));
        Assert.True(a.AddEvent("walk", 0.5f, () => heard += "A"));
        Assert.True(a.AddEvent("walk", 0.55f, () => heard += "x"));
        Assert.True(b.AddEvent("walk", 0.6f, () => heard += "b"));
        Assert.False(a.AddEvent("run", 0.5f, () => { }));
        Play.Run(1);
        Assert.Equal("aAxb", heard);

        a.RemoveEvent("walk", 0.5f);
        b.Object.DestroyNow();
        Play.Run(1);
        Assert.Equal("aAxbx", heard);
        Assert.Same(a, AnimEventListener.Get(a.Object));
    }

    [Fact]
    public void Meshes_play_on_the_clock_of_their_group()
    {
        var (first, second) = (Player(), Player());
        ActionInfoList.AddGroupId(7);
        Play.Run(0.25f);
        Assert.Equal((2, 2), (first.frameIndex, second.frameIndex));
        Assert.Same(first.playingFrames![2], first.Get<MeshRenderer>().Mesh);

        var (time, index) = (0.4f, 3);
        first.UpdateFrameIndex(ref time, ref index, 0.1f);
        Assert.Equal((0f, 0), (time, index));

        static ActionInfoList Player()
        {
            var list = Scene.Create("Player").Add<MeshRenderer>().Add<ActionInfoList>();
            list.playingFrames = [new Mesh(), new Mesh(), new Mesh(), new Mesh(), new Mesh()];
            (list.isPlayInNode, list.enableGroupAction, list.groupId, list.perFrameTime) = (true, true, 7, 0.1f);
            return list;
        }
    }

    [Theory]
    [InlineData("2D", """ "GravityScale": 0 """)]
    [InlineData("3D", """ "GravityScale": 0 """)]
    public void Contacts_reach_the_bound_table(string kind, string floating)
    {
        var ending = kind == "2D" ? kind : "";
        Begin($"Touch = {{ n = 0 }}; function Touch:OnTriggerStay{ending}(other) self.n = self.n + 1 end; function Touch:OnTriggerEnter{ending}(other) self.name = other.Object.Name end");
        var round = kind == "2D" ? "CircleCollider2D" : "SphereCollider3D";
        var area = Scene.Create(Template($$"""
            { "name": "Area", "BoxCollider{{kind}}": { "IsTrigger": true }, "PhysicsTriggerStay": { "isOnTriggerStay{{ending}}": true }, "GameLuaBehaviour": { "isStaticType": false } }
            """));
        area.Get<PhysicsTriggerStay>().BindLuaTable(Get("Touch"));
        area.Get<GameLuaBehaviour>().BindLuaTable(Get("Touch"));
        Scene.Create(Template($$"""{ "name": "Ball", "Body{{kind}}": { {{floating}} }, "{{round}}": {} }""", "ball"));
        Play.Run(0.5f);
        Assert.Equal(true, Get("Touch.n > 10 and Touch.name == 'Ball(Clone)'"));
    }

    [Fact]
    public void A_script_object_may_leave_moments_out()
    {
        Begin("Own = { heard = '' }; function Own:Update() self.heard = self.heard .. 'u' end; function Own:OnDestroy() self.heard = self.heard .. (Box.luaSceneObject == self and 'd' or '?'); error('late') end");
        var thing = Scene.Create("Thing");
        var container = SceneObjectComs.AddOrGetLuaContainer(thing);
        Assert.Same(container, SceneObjectComs.AddOrGetLuaContainer(thing));
        Assert.Null(SceneObjectComs.RegisterCom(thing, typeof(LuaContainer), "Missing"));
        Scripts.Run("Box = Client.Vesk.MiniGameBase.SceneObjectComs.GetLuaContainer(Client.Engine.Scene.Find('Thing')); Box:BindLuaSceneObject(Own)");
        Play.RunFrames();
        thing.DestroyNow();
        Assert.Equal("ud", Get("Own.heard"));
        Assert.Null(container.luaSceneObject);
    }

    [Fact]
    public void Scripts_do_the_tasks_of_a_tree()
    {
        Begin("heard = ''; function __LuaCall(task) heard = heard .. task .. ' '; if task == 'rest#2#far' then Tasks:LReset() end end");
        var tasks = Scene.Create("Tasks").Add<LuaMgr>();
        Scripts.Globals.Set("Tasks", tasks);
        tasks.Init();
        var tree = BehaviorTree.Read("first\n    L(\"walk\")\n    L(\"rest\", 2, \"far\")\n    L(\"never\")", typeof(LuaMgr), "test");
        Assert.Equal(BehaviorStatus.Success, new Behavior(tree, new BehaviorWorkspace("trees", typeof(LuaMgr)), tasks).Step());
        Assert.Equal("walk rest#2#far ", Get("heard"));
    }

    [Theory]
    [InlineData("", "Untagged", "OnTriggerEnter Heart")]
    [InlineData(""" "isTriggerTeam": true """, "Untagged", "")]
    [InlineData(""" "isTriggerTeam": true """, "Foe", "OnTriggerEnter Heart")]
    [InlineData(""" "excludeTriggerOrganTypes": ["Heart"] """, "Foe", "")]
    [InlineData(""" "excludeTriggerOrganTypes": null """, "Foe", "OnTriggerEnter Heart")]
    [InlineData(""" "isTriggerCollide": false """, "Foe", "")]
    public void Members_tell_whose_organ_they_met(string settings, string tag, string expected)
    {
        var list = Scene.Create(Template($$"""{ "BoxCollider3D": { "IsTrigger": true }, "ActionInfoList": { {{settings}} } }""")).Get<ActionInfoList>();
        var heard = "";
        list.RegisterMemberEventHandler((name, member, target, organ, contact, collider) => heard += $"{name} {organ!.componentSet[0].componentType}");
        Scene.Create(Template($$"""
            {
                "Body3D": { "GravityScale": 0 }, "OrganBaseComponent": { "componentSet": [{ "componentType": "Heart" }] },
                "children": [{ "tag": "{{tag}}", "SphereCollider3D": {} }],
            }
            """, "other"));
        Play.RunFrames(5);
        Assert.Equal(expected, heard);
    }
}
