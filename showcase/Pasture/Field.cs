/*
 * Runs the battle frame by frame and answers the AI service's questions about it. Step is the only
 * clock: it rings the timers, lets the service think, steps the animals, then clears away the dead
 * and brings back those whose pause is over. CreateEntity is the one way in, for Add, for called
 * ones and for those who return. Animals are kept twice, by ID here and by place in Ground. News
 * of harm and death goes out through Bells, and talk through Said.
 */
using BattleInterface;
using EntityAI;

namespace Showcase.Pasture;

/// <summary>A small battle that nobody directs: monsters are after sheep, and dogs are after monsters. A hundred is one unit of the world.</summary>
public sealed class Field : IBattleField, IEntityManager, IBattleScheme, ISkillManager, IRandom, IReportContextManager, IDamageHandler
{
    public const int FrameMs = 33;
    private const int PauseMs = 6000; // until a dead one is back

    private readonly Random random;
    private readonly CAIService service;
    private readonly Ground ground;
    private readonly Bells bells = new();
    private readonly Dictionary<uint, Animal> animals = [];
    /// <summary>
    /// At is in milliseconds of the field's own time, which is the frame number times FrameMs.
    /// </summary>
    private readonly List<(long At, CreateEntityContext Who)> returning = [];
    private uint frame;
    private uint lastSid;

    public Field(int width, int height, int seed)
    {
        random = new Random(seed);
        ground = new Ground(width, height);
        // The service is given the field itself, so random and ground are set before it.
        service = new CAIService(this);
        service.Create();
    }

    /// <summary>An animal says something.</summary>
    public event Action<uint, uint>? Said;

    public IReadOnlyCollection<Animal> Animals => animals.Values;

    public Animal Add(int kind, uint camp, int x, int y) =>
        (Animal)CreateEntity(new CreateEntityContext { EntityID = (uint)kind, CampID = camp, Position = new Vector2(x, y) })!;

    public void Step()
    {
        frame++;
        bells.Ring();
        service.OnUpdate();
        // By index, since a foreach would throw when the list grows. Those called now still get
        // their step in this pass.
        for (var i = 0; i < ground.All.Count; i++) // some call others
            ground.All[i].Step();

        // This only ends the lookup by ID. Ground lists the gone until its next rebuild, and
        // removing an ID twice does no harm.
        foreach (var animal in ground.All)
            if (animal.IsGone)
                animals.Remove(animal.GetSID());
        // Backwards, so that a removal doesn't shift those still to be looked at.
        for (var i = returning.Count - 1; i >= 0; i--)
        {
            // Buried in frame 100, it is due at 3300 + 6000 = 9300 ms and is back in frame 282, at
            // 9306.
            if (returning[i].At > frame * FrameMs)
                continue;

            CreateEntity(returning[i].Who);
            returning.RemoveAt(i);
        }
    }

    public IEntity? CreateEntity(CreateEntityContext oContext)
    {
        // IDs begin at 1, which leaves 0 for nobody. One who returns gets a new ID, so old
        // references to him don't find him.
        var animal = new Animal(this, ++lastSid, oContext, Kinds.All[oContext.EntityID]);
        animals.Add(animal.GetSID(), animal);
        ground.Add(animal);
        // Comes last, so that the behaviour can already find the animal by its ID and on the map.
        animal.Begin(service.CreateAIPart(animal));
        return animal;
    }

    /// <summary>Called ones stay away, all others come back where they began.</summary>
    public void Bury(Animal animal, uint murderer)
    {
        // Listeners hear of it while the dead one can still be looked up by its ID.
        bells.Tell(this, animal.GetSID(), new EntityDieEventContext { MurdererSid = murderer });
        if (animal.GetPropValue(ENTITYPROP.prop_callsid) == 0)
            returning.Add(((frame * FrameMs) + PauseMs, animal.GetCreateEntityContext()));
    }

    /// <summary>
    /// Take calls this only for harm that was survived; a deadly blow goes to Bury instead.
    /// </summary>
    public void Hurt(Animal animal) => bells.Tell(this, animal.GetSID(), new Damage());

    public uint GetFieldID() => 1;
    public IEntityManager GetEntityManager() => this;
    public ISkillManager GetSkillManager() => this;
    public IAIService GetAIService() => service;
    public IBattleScheme GetGameScheme() => this;
    public IFileManager? GetFileManager() => null;
    public IBattleMap GetBattleMap() => ground;
    public IEventDispatcher GetEventDispatcher() => bells;
    public IRandom GetRandom() => this;
    public uint GetCurFrameNo() => frame;
    public uint GetTimePerFrame() => FrameMs;
    public ITimerManager_ GetTimerManager() => bells;
    public IReportContextManager GetReportContextManager() => this;
    public IDamageHandler GetDamageHandler() => this;

    public void FireReport(ReportContext oContext)
    {
        // Reports other than talk are dropped.
        if (oContext is PopoTalkReportContext talk)
            Said?.Invoke(talk.MasterID, talk.PopoID);
    }

    public void Log(int iLevel, string strContent, int iSourceType)
    {
        if (iLevel >= 2)
            Engine.Log.Error(strContent);
    }

    /// <summary>
    /// Null for an unknown ID or one already gone; the freshly dead are still found.
    /// </summary>
    public IEntity? GetEntity(uint uiSid) => animals.GetValueOrDefault(uiSid);

    /// <summary>
    /// One shared bit is enough, so a mask of several classes finds them all. The dead count until
    /// they are gone.
    /// </summary>
    public IReadOnlyList<uint> GetEntityListByClass(EntityClass nEntityClass) =>
        [.. animals.Values.Where(animal => (animal.Kind.Class & nEntityClass) != 0).Select(static animal => animal.GetSID())];

    public cfg_Monster? Monster_0(int id) => id >= 0 && id < Kinds.All.Length ? Kinds.All[id].Scheme : null;

    public cfg_Monster? Monster_1(int groupId, int groupLevel) =>
        Array.Find(Kinds.All, kind => kind.Scheme.groupId == groupId && kind.Scheme.groupLevel == groupLevel)?.Scheme;

    public ISkill? getSkill(uint skillID) => skillID < Kinds.Skills.Length ? Kinds.Skills[skillID] : null;

    /// <summary>
    /// nMin can come up, nMax can't: 0 and 3 give 0, 1 or 2.
    /// </summary>
    public int GetRandNum(int nMin, int nMax) => random.Next(nMin, nMax);

    /// <summary>
    /// A new one each time, so nothing is left over from an earlier report.
    /// </summary>
    public T Pop<T>() where T : ReportContext, new() => new();

    /// <summary>Our skills are over at once.</summary>
    public void AddSkillInstance(object oInstance, uint uiMasterSid, uint uiSkillID)
    {
    }

    private sealed class Damage : IEventContext
    {
        public BattleEventType GetEventType() => BattleEventType.Damage;
    }
}
