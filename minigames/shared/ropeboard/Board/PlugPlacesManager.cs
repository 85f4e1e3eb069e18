using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>Sets up the sockets in a row.</summary>
public sealed class PlugPlacesManager : QuarnSingleton<PlugPlacesManager>
{
    public List<SceneObject> plugPlacePref = [];
    public SceneObject plugPlaceParents = null!;

    public Dictionary<int, PlugPlace> plugPlaces { get; } = [];

    /// <summary>From left to right.</summary>
    public IEnumerable<PlugPlace> Row => plugPlaces.Values.OrderBy(static place => place.ID);

    public PlugPlace InstantiateNewPlugPlace(int ID, int colorID, Vector3 position)
    {
        if (plugPlaces.Remove(ID, out var old))
            old.Object.Destroy();
        var made = Scene.Create(plugPlacePref[0], plugPlaceParents);
        made.Transform.LocalPosition = position;
        var place = plugPlaces[ID] = made.Get<PlugPlace>();
        place.Init(ID, colorID);
        return place;
    }

    /// <returns>Null if all places are taken.</returns>
    public PlugPlace? AddPlugPlace(int colorID)
    {
        var ID = Enumerable.Range(0, GameConfig.MostPlaces).FirstOrDefault(id => !plugPlaces.ContainsKey(id), -1);
        if (ID < 0)
            return null;

        var place = InstantiateNewPlugPlace(ID, colorID, Vector3.Zero);
        RestPosition();
        return place;
    }

    /// <summary>Its plug moves to a free place; where there is none, nothing is removed.</summary>
    public void RemovePlugPlace(int ID)
    {
        Log.Info($"删除PlugPlace {ID}");
        if (!plugPlaces.TryGetValue(ID, out var place))
            return;

        if (place.curRopePlugger != null)
        {
            var other = GetLeftOverPlugPlace();
            if (other == null)
            {
                Log.Info("不可删除");
                return;
            }

            place.curRopePlugger.rodHost.SitAt(other);
        }

        place.Object.Destroy();
        plugPlaces.Remove(ID);
        RestPosition();
    }

    /// <summary>Centres the row, and sets every plug on its place.</summary>
    public void RestPosition()
    {
        var layout = plugPlaces.Count > 0 ? GameConfig.PlugPlacePosInfo[plugPlaces.Count - 1].vector3s : [];
        foreach (var (place, position) in Row.Zip(layout))
        {
            place.Transform.LocalPosition = position;
            if (place.curRopePlugger != null)
                place.curRopePlugger.rodHost.SetPluggedAbs();
        }
    }

    public PlugPlace? GetLeftOverPlugPlace() => Row.FirstOrDefault(static place => place.curRopePlugger == null);

    public bool IsHaveSameColor(int colorID)
    {
        foreach (var place in plugPlaces.Values)
            if (place.colorID == colorID)
                return true;
        return false;
    }

    public PlugPlace? GetPlugPlaceByID(int ID) => plugPlaces.GetValueOrDefault(ID);

    public void RemoveAll()
    {
        foreach (var place in plugPlaces.Values)
            place.Object.Destroy();
        plugPlaces.Clear();
    }

    /// <summary>Shows where a plug may go.</summary>
    internal void Light(bool on)
    {
        foreach (var place in plugPlaces.Values)
            place.Glow.Active = on && place.curRopePlugger == null;
    }
}
