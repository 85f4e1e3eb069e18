using BattleInterface;
using Engine;
using Engine.Tests;
using Showcase.Pasture;

namespace EntityAI.Tests;

/// <summary>Monsters on a pasture, with trees of the tests' own. Each test steps them by hand.</summary>
public sealed class MonsterTests : EngineTest
{
    private readonly Field field;

    public MonsterTests()
    {
        Directory.CreateDirectory(Assets.Folder + "/" + CBehaviourManager.Folder);
        Tree("dog", "wait 100000");
        Tree("sheep", "wait 100000");
        field = new Field(2000, 2000, 1);
    }

    private static int MaxPriority => DGlobalGame.invalid_int_value;

    [Fact]
    public void Nobody_else_is_attacked_than_a_skill_allows()
    {
        var dog = field.Add(Kinds.Dog, 1, 100, 100);
        var friend = field.Add(Kinds.Sheep, 1, 110, 100);
        var post = field.Add(Kinds.Post, 2, 120, 100);
        var near = field.Add(Kinds.Sheep, 2, 130, 100);
        var far = field.Add(Kinds.Sheep, 2, 150, 100);
        Assert.Equal([0x1101, 0x2101, 0x4004, 0x4101], new[] { dog, friend, post, near }.Select(other => ExternalHelper.GetSkillTargetType(dog, other)));

        var controller = Control(dog);
        Assert.False(controller.SearchTarget(7, EnAttackPriority.NONE));
        Assert.Equal(MaxPriority, controller.GetTargetDistance());
        Assert.True(controller.SearchTarget(0, EnAttackPriority.NONE));
        Assert.Equal(30, controller.GetTargetDistance());
        Assert.True(controller.SearchTarget(0, EnAttackPriority.FAREST));
        Assert.Equal(50, controller.GetTargetDistance());
        Assert.True(controller.SearchTarget(0, EnAttackPriority.BUILDING)); // there is none, so the nearest will do
        Assert.Equal(30, controller.GetTargetDistance());

        // Who can't be reached well is wanted less.
        var part = (IAIPart)dog.GetPart(1)!;
        part.SetTargetPriority(near.GetSID(), 5);
        controller = Control(dog);
        Assert.True(controller.SearchTarget(0, EnAttackPriority.NONE));
        Assert.Equal(50, controller.GetTargetDistance());
        part.ForceSwitchTarget(far);
        Assert.Equal((1, 5, MaxPriority), (part.GetPriorityDictCount(), part.GetTargetPriority(near.GetSID()), part.GetTargetPriority(far.GetSID())));
    }

    [Fact]
    public void A_skill_takes_its_time()
    {
        var dog = field.Add(Kinds.Dog, 1, 100, 100);
        var sheep = field.Add(Kinds.Sheep, 2, 130, 100);
        var controller = Control(dog);
        Assert.Equal((EnSkillResult.OK, BehaviorStatus.Failure), (controller.GetSkillResult(), controller.UseSkill(0)));

        controller.SearchTarget(0, EnAttackPriority.NONE);
        var steps = 1;
        for (; controller.UseSkill(0) == BehaviorStatus.Running; steps++)
            Assert.Equal(46, sheep.GetPropValue(ENTITYPROP.prop_hp)); // of 60
        Assert.Equal(20, steps); // 600 ms
        Assert.Equal(76, Control(sheep).GetPercentHP(false));

        sheep.Place = new Vector2(400, 100);
        Assert.Equal((BehaviorStatus.Success, EnSkillResult.TooFar), (controller.UseSkill(0), controller.GetSkillResult()));
        Assert.Equal(sheep.Place, ((IMovePart)dog.GetPart(4)!).GetPoint(0));
    }

    [Fact]
    public void Events_reach_the_trees_that_want_them()
    {
        Tree("raider", "SetCustomParam(\"SubscribeEvent_Hurt\", 1, false)\nSetCustomParam(\"SubscribeEvent_Die\", 1, true)\nSetCustomParam(\"GlobalCounter\", 1, false)\nwait 100000\n\n"
            + "on Event_Hurt\n    PopoTalk(1)\n\non Event_Die\n    value == 9\n    PopoTalk(2)\n\non Event_CounterUpdate\n    value == 2\n    PopoTalk(3)");
        var said = new List<(uint, uint)>();
        field.Said += (sid, words) => said.Add((sid, words));
        var one = field.Add(Kinds.Monster, 1, 100, 100);
        var two = field.Add(Kinds.Monster, 1, 300, 100);
        var other = field.Add(Kinds.Monster, 2, 500, 100);
        for (var i = 0; i < 3; i++)
            field.Step();
        Assert.Equal([(one.GetSID(), 3u), (two.GetSID(), 3u)], said); // the third one is alone in its camp

        said.Clear();
        field.Hurt(one);
        field.Bury(other, 9);
        Assert.Equal([(one.GetSID(), 1u), (other.GetSID(), 2u)], said);

        said.Clear();
        one.GetPart(1)!.Destroy();
        field.Hurt(one);
        Assert.Empty(said);
    }

    [Fact]
    public void Summoners_know_their_limit()
    {
        Tree("caller", "not\n    IsReachCallMonsterLimit(1, true, 3)\nSearchTarget(1, NONE)\nUseSkill(1)");
        Tree("raider", "wait 100000");
        var ghost = field.Add(Kinds.Ghost, 2, 500, 500);
        for (var i = 0; i < 1000; i++)
            field.Step();
        Assert.Equal(2, ((IAIPart)ghost.GetPart(1)!).GetCallMonsterNum(ghost.GetSID())); // two more would be four

        field.Bury(field.Animals.Last(), 0);
        Assert.Equal(1, ((IAIPart)ghost.GetPart(1)!).GetCallMonsterNum(ghost.GetSID()));
    }

    [Fact]
    public void Without_its_tree_a_monster_is_reported()
    {
        var errors = Play.Errors;
        field.Add(Kinds.Ghost, 1, 0, 0);
        Assert.Contains(errors, static error => error.Contains("Load tree 'caller' FAIL!"));
    }

    private static void Tree(string name, string text) => File.WriteAllText($"{Assets.Folder}/{CBehaviourManager.Folder}/{name}.tree", text);

    private static CEntityController Control(Animal animal)
    {
        var controller = new CEntityController(new BehaviorWorkspace(CBehaviourManager.Folder, typeof(CEntityController)));
        Assert.True(controller.Create(animal, animal.GetMonsterScheme()!.skill!, "dog"));
        return controller;
    }
}
