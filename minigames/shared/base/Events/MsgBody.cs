namespace Vesk.MiniGameBase;

/// <summary>The base of pooled records that go with events.</summary>
public class MsgBody : IPoolable
{
    private Action<MsgBody>? recycle;

    public int EventID { get; set; }

    public bool Processed { get; set; }

    public bool ReuseAble { get; set; }

    public static T Allocate<T, E>(E eventId) where T : MsgBody, new() where E : struct, Enum
    {
        var body = ObjectPool.Acquire<T>();
        body.EventID = Convert.ToInt32(eventId);
        body.ReuseAble = true;
        body.recycle = Home<T>.TakeBack;
        return body;
    }

    public void Recycle() => recycle?.Invoke(this);

    public virtual void Init() => Processed = false;

    public virtual void Reset() => Processed = false;

    private static class Home<T> where T : MsgBody, new()
    {
        public static readonly Action<MsgBody> TakeBack = static body => ObjectPool.Release((T)body);
    }
}
