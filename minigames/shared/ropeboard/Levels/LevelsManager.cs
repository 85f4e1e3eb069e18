using Engine;
using Vesk.MiniGameBase;

namespace RopeBoard;

/// <summary>Makes a board of a level's file, and writes the board as such a file.</summary>
public sealed class LevelsManager : QuarnSingleton<LevelsManager>
{
    /// <summary>Where the levels are, as in "casualgame/NAME/game/art/levels/level".</summary>
    public string Path = "";

    /// <summary>Where new ones go, below the folder for the player's data.</summary>
    public string SaveFolder = "";

    /// <summary>The level last asked for.</summary>
    public int levelId { get; private set; }

    /// <param name="finish">Gets whether there is such a level.</param>
    public void LoadLevel(int level, Action<bool>? finish = null)
    {
        levelId = level;
        var path = $"{Path}{level}.json";
        Log.Info($"LoadSaveLevel: {path}");
        LoadMgr.Instance.LoadAsset(path, asset =>
        {
            if (this == null)
                return;

            var record = asset is TextAsset text ? Json.Read<Level>(text.Text, path) : null;
            if (record == null)
                Log.Warning($"no levelSaveJson:{path}");
            Build(record ?? new Level());
            finish?.Invoke(record != null);
        });
    }

    public void Build(Level level)
    {
        RopeManager.instance.RemoveAll();
        HangerManager.instance.RemoveAll();
        PlugPlacesManager.instance.RemoveAll();
        LockManager.instance.RemoveAll();
        LoadHanger(level);
        LoadPlugPlaces(level);
        LoadRopes(level);
        LoadLock(level);
        RuvoGameUtilities.NumberOfStepsCurrent = level._numberOfSteps;
    }

    public void LoadHanger(Level level)
    {
        if (level._levelHanger != null)
            HangerManager.instance.InstantiateNewHanger(level._levelHanger.ID, level._levelHanger.pos);
    }

    public void LoadPlugPlaces(Level level)
    {
        foreach (var place in level._levelPlugPlace[..level._numberOfPlugPlace])
            PlugPlacesManager.instance.InstantiateNewPlugPlace(place.ID, place.colorID, place.pos);
    }

    public void LoadRopes(Level level)
    {
        RopeTangleGame.instance.NumberOfRope = level._numberOfRope;
        foreach (var record in level._levelRope[..level._numberOfRope])
        {
            var place = PlugPlacesManager.instance.GetPlugPlaceByID(record.pluggerID);
            if (place == null)
                throw new InvalidDataException($"Rope {record.ID} is plugged into place {record.pluggerID}, which isn't there.");

            var rope = RopeManager.instance.InstantiateNewRope(record.ID, record.colorID, record.ropeLock ?? new RopeLock(), record.explosionCountdown, place, record.pos);
            if (rope == null)
                throw new InvalidDataException($"Rope {record.ID} has nothing to hang from.");
            LoadActorState(rope.body, record.actorState);
        }

        if (HangerManager.instance.CurHanger != null)
            HangerManager.instance.CurHanger.HoldRopes(RopeManager.instance.Row);
    }

    public void LoadLock(Level level)
    {
        if (level._levelLock != null)
            LockManager.instance.InstantiateNewLocker(level._levelLock.ID, level._levelLock.pos);
    }

    /// <summary>Reads how a rope lies.</summary>
    public ActorState SaveActorState(ParticleRope actor)
    {
        var (state, solver) = (new ActorState(), actor.Object.Get<RopeSolver>(In.Parents).Transform);
        for (var i = 0; i < actor.Count; i++)
        {
            state.positions.Add(solver.PointToLocal(actor.Positions[i]));
            state.velocities.Add(actor.Velocities[i]);
        }

        return state;
    }

    /// <summary>Lays a rope as it was. One of another length lies straight.</summary>
    public void LoadActorState(ParticleRope actor, ActorState state)
    {
        if (state.positions.Count != actor.Count || state.velocities.Count != actor.Count)
            return;

        var solver = actor.Object.Get<RopeSolver>(In.Parents).Transform;
        for (var i = 0; i < actor.Count; i++)
        {
            actor.Positions[i] = solver.PointToWorld(state.positions[i]);
            actor.Velocities[i] = state.velocities[i];
        }
    }

    /// <summary>The board as it is now.</summary>
    public Level ReadBoard(int numberOfSteps)
    {
        var (hanger, locker) = (HangerManager.instance.CurHanger, LockManager.instance.CurLocker);
        var (ropes, places) = (RopeManager.instance.Row, PlugPlacesManager.instance.Row.ToList());
        return new Level
        {
            _levelRope = [.. ropes.Select(rope => new LevelRope
            {
                ID = rope.ID, actorState = SaveActorState(rope.body), colorID = rope.colorID, pluggerID = rope.curPlugPlace!.ID,
                ropeLock = rope.ropeLock, explosionCountdown = rope.ExplosionCountdownCurrent, pos = rope.Transform.LocalPosition,
            })],
            _numberOfRope = ropes.Count,
            _numberOfPlugPlace = places.Count,
            _levelPlugPlace = [.. places.Select(static place => new LevelPlugPlace { colorID = place.colorID, ID = place.ID, pos = place.Transform.LocalPosition })],
            _numberOfSteps = numberOfSteps,
            _levelHanger = hanger != null ? new LevelHanger { ID = hanger.ID, pos = hanger.Transform.LocalPosition } : null,
            _levelLock = locker != null ? new LevelLock { ID = locker.ID, pos = locker.Transform.LocalPosition } : null,
        };
    }

    /// <summary>Writes the board as the file of a level.</summary>
    /// <returns>Its path.</returns>
    public string SaveCurMeshState(int level, int numberOfSteps)
    {
        var folder = System.IO.Path.Combine(Folders.Persistent, SaveFolder);
        Log.Info($"@LOG LevelsManager-SaveCurMeshState: {folder}");
        Directory.CreateDirectory(folder);
        var path = System.IO.Path.Combine(folder, $"Level{level}.json");
        Log.Info($"@LOG LevelsManager-SaveCurMeshState path: {path}");
        SafeFile.Write(path, System.Text.Encoding.UTF8.GetBytes(Json.Write(ReadBoard(numberOfSteps))));
        return path;
    }
}
