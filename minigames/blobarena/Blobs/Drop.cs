using System.Numerics;
using Engine;

namespace BlobArena;

public enum ELineState { None, Fetch, Pull }

/// <summary>A piece that lies about. A jelly that comes near throws out a thread, and pulls it in as a new cell.</summary>
public sealed class Drop : Component
{
    private const float Arrived = 0.1f;
    private const float ThreadWidth = 0.17f;

    /// <summary>How fast the thread is.</summary>
    public float mConnectSpeed = 20;

    public SpriteRenderer mColorSprite = null!;
    public SpriteRenderer mEdge = null!;

    /// <summary>The thread: a disc, drawn out.</summary>
    public SpriteRenderer mColorLine = null!;

    private RoleBehaviour? role;
    private ELineState state;
    private float length;

    /// <summary>The colourless ones lie in groups; -1 for others.</summary>
    public int GroupID { get; internal set; }

    public int Score { get; internal set; }

    /// <summary>The head or cell that it goes to.</summary>
    public Transform? AttractTrans { get; private set; }

    public bool IsAttracting => state != ELineState.None;

    /// <summary>It lies free, and whoever comes may have it.</summary>
    public void SetEmptyDrop(Color colour)
    {
        if (role != null)
            role.DropList.Remove(this);
        (role, AttractTrans, state) = (null, null, ELineState.None);
        SetColor(colour);
        mColorLine.Object.Active = false;
    }

    public void StartAttract(RoleBehaviour eater, Transform target)
    {
        (role, AttractTrans, state, length) = (eater, target, ELineState.Fetch, 0);
        eater.DropList.Add(this);
        mColorLine.Color = eater.RoleColor;
        mColorLine.Object.Active = true;
        if (eater.IsPlayer)
            SoundManager.Instance.PlayAttract();
        UpdateLine(0);
    }

    protected override void OnLateUpdate()
    {
        if (Time.Step > 0) // nothing arrives during a pause
            UpdateLine(Time.Step);
    }

    private void UpdateLine(float step)
    {
        if (role == null || AttractTrans == null)
            return;

        var (place, target) = (Transform.Flat(), AttractTrans.Flat());
        var way = place - target;
        var distance = way.Length();
        if (state == ELineState.Fetch)
        {
            length += mConnectSpeed * step;
            if (distance <= length)
            {
                (length, state) = (distance, ELineState.Pull);
                SetColor(role.RoleColor);
                AddAttractFx(role.RoleColor);
            }
        }
        else if (length <= Arrived)
        {
            Arrive(place);
            return;
        }
        else
        {
            length -= mConnectSpeed * step;
            Transform.Position = (target + (way.Unit() * Math.Max(length, 0))).ToVector3();
        }

        DrawThread(target, target + (way.Unit() * Math.Max(length, 0)));
    }

    private void Arrive(Vector2 place)
    {
        var eater = role!;
        eater.DropList.Remove(this);
        (role, AttractTrans, state) = (null, null, ELineState.None);
        WorldManager.Instance.RemoveEmptyDrop(this);
        TemplatePoolManager.Instance.Recycle(Object);
        eater.AddCell(place, Score);
    }

    private void DrawThread(Vector2 from, Vector2 to)
    {
        var (line, size) = (mColorLine.Transform, Transform.LocalScale.X);
        line.Position = ((from + to) / 2).ToVector3();
        line.Angles = new Vector3(0, 0, MathF.Atan2(to.Y - from.Y, to.X - from.X) * 180 / MathF.PI);
        line.LocalScale = new Vector3(Vector2.Distance(from, to) / 2 / size, ThreadWidth / size, 1);
    }

    private void SetColor(Color color)
    {
        mColorSprite.Color = color;
        mEdge.Color = color == Color.White ? new Color(0.62f, 0.67f, 0.78f) : Color.Lerp(color, new Color(0.1f, 0.125f, 0.28f), 0.5f);
    }

    private void AddAttractFx(Color colour)
    {
        var effect = TemplatePoolManager.Instance.Get<ParticleSystem>(GameDefine.TEMPLATE_KEY_FXATTRACT, Object.Parent);
        effect.Transform.Position = Transform.Position;
        effect.StartColor = colour;
        TemplatePoolManager.Instance.Recycle(effect.Object, 2);
    }
}
