using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Flights;

public delegate void DrawCompleteEvent(Vector3[] posArr, int posNum);

/// <summary>Makes one stroke of the finger the way of the flight. Walls stop it, until the finger comes back to where it stopped.</summary>
public sealed class DrawController : Component, IBattleStateListener
{
    private const float SegmentSize = 0.15f;
    private const float Shortest = 0.3f; // of a way that leads anywhere, and of what the finger draws of it

    /// <summary>The way so far.</summary>
    public LineRenderer mValidLine = null!;

    /// <summary>From where a wall has stopped it to the finger.</summary>
    public LineRenderer mInvalidLine = null!;

    /// <summary>Shown where a wall has stopped it. So far from there, as wide as it is, the finger can go on.</summary>
    public SceneObject mInvalidCircleObj = null!;

    public Camera mCamera = null!;

    /// <summary>Heard while the finger draws.</summary>
    public SoundSource? Pen;

    /// <summary>Heard at a wall.</summary>
    public SoundClip? Blocked;

    private readonly LayerSet zones = LayerSet.Of(GameDefine.LAYER_DISABLEZONE);
    private bool mIsEnable;
    private bool mIsTouching;
    private Vector3 start;
    private Vector3? pressed; // where the finger has come down
    private bool hasMoved;
    private Vector3[] mDrawPosArr1 = new Vector3[100];
    private Vector3[] mDrawPosArr2 = new Vector3[100];
    private DrawCompleteEvent? mOnComplete;

    /// <summary>Where the next way begins, and who gets it.</summary>
    public void SetDrawInfo(Vector3 startPos, DrawCompleteEvent onComplete)
    {
        (start, mOnComplete) = (startPos, onComplete);
        BeginAnew();
    }

    public void OnResetBattle(float t)
    {
        (mIsEnable, mIsTouching) = (false, false);
        mValidLine.Points.Clear();
        ShowWall(false);
        Silence();
    }

    public void OnStartDraw()
    {
        mIsEnable = true;
        if (Input.IsHeld(Key.MouseLeft)) // he has begun while all was still on its way back
            Press();
    }

    /// <summary>Lets the part of the way fade that has been flown, from 0 to 1.</summary>
    public void ShowFlown(float part)
    {
        var keys = mValidLine.Colors.Keys;
        var color = keys[^1].Color;
        keys.Clear();
        if (part > 0)
            keys.Add(new GradientKey { Time = 0, Color = color with { A = 0 } });
        keys.Add(new GradientKey { Time = part, Color = color });
    }

    protected override void OnUpdate()
    {
        if (!mIsEnable || Time.Scale == 0)
            return;

        if (Input.WasPressed(Key.MouseLeft))
            Press();
        else if (mIsTouching && Input.IsHeld(Key.MouseLeft))
            Add(Input.Pointer);
        else if (mIsTouching)
            Release();
    }

    protected override void OnTouchCancel()
    {
        if (!mIsTouching)
            return;

        mIsTouching = false;
        Silence();
        BeginAnew();
    }

    private void BeginAnew()
    {
        ShowFlown(0);
        mValidLine.Points.Clear();
        mValidLine.Points.Add(start);
        ShowWall(false);
    }

    private void Press()
    {
        if (mIsTouching || Pointers.IsOverUi())
            return;

        if (IsOverZone(Input.Pointer))
        {
            PlayBlocked();
            return;
        }

        (mIsTouching, pressed, hasMoved) = (true, null, false);
        if (Pen != null)
            Pen.Play();
        Add(Input.Pointer);
    }

    private void Release()
    {
        mIsTouching = false;
        Silence();
        if (!hasMoved || IsTooShort())
        {
            BeginAnew();
            return;
        }

        mIsEnable = false;
        ShowWall(false);
        mOnComplete?.Invoke(mDrawPosArr1, ReadLine());
    }

    /// <summary>Draws on to a point of the screen.</summary>
    private void Add(Vector2 screenPos)
    {
        if (FindInPlane(screenPos) is not { } place)
            return;

        pressed ??= place;
        hasMoved |= Vector3.Distance(pressed.Value, place) > Shortest;
        var count = ReadLine();
        var last = mDrawPosArr1[count - 1];
        if (mInvalidCircleObj.Active)
        {
            var circle = mInvalidCircleObj.Transform;
            if (Vector3.Distance(place, circle.Position) < circle.LocalScale.X && !IsOverZone(screenPos))
                ShowWall(false);
            else
                mInvalidLine.Points[1] = place;
            return;
        }

        if (place == last)
            return;

        if (Physics3D.CastLine(last, place, zones) is { } hit)
        {
            Stop(hit.Point, place);
            if (count > 1)
                return;
            place = hit.Point;
        }

        mDrawPosArr1[count++] = place;
        count = LineSmoother.SmoothLine(count, mDrawPosArr1, SegmentSize, ref mDrawPosArr2);
        if (mDrawPosArr1.Length < mDrawPosArr2.Length)
            Array.Resize(ref mDrawPosArr1, mDrawPosArr2.Length);
        mValidLine.Points.Clear();
        mValidLine.Points.AddRange(mDrawPosArr2.AsSpan(0, count));
    }

    private void Stop(Vector3 wall, Vector3 finger)
    {
        mInvalidCircleObj.Transform.Position = wall;
        mInvalidLine.Points.Clear();
        mInvalidLine.Points.Add(wall);
        mInvalidLine.Points.Add(finger);
        ShowWall(true);
        PlayBlocked();
    }

    private void ShowWall(bool isShown) => mInvalidCircleObj.Active = mInvalidLine.Object.Active = isShown;

    private void PlayBlocked()
    {
        if (Blocked != null && Pen != null)
            Pen.PlayOneShot(Blocked);
    }

    private void Silence()
    {
        if (Pen != null)
            Pen.Stop();
    }

    private bool IsOverZone(Vector2 screenPos)
    {
        var ray = mCamera.RayThrough(screenPos);
        return Physics3D.CastRay(ray.Origin, ray.Direction, layers: zones) != null;
    }

    /// <summary>The plane of the flight faces the camera.</summary>
    private Vector3? FindInPlane(Vector2 screenPos)
    {
        var ray = mCamera.RayThrough(screenPos);
        var normal = mCamera.Transform.Forward;
        var slope = Vector3.Dot(ray.Direction, normal);
        return slope > 0 ? ray.Origin + (ray.Direction * Vector3.Dot(start - ray.Origin, normal) / slope) : null;
    }

    private bool IsTooShort()
    {
        var length = 0f;
        var points = mValidLine.Points;
        for (var i = 1; i < points.Count; i++)
            length += Vector3.Distance(points[i - 1], points[i]);
        return length < Shortest;
    }

    /// <returns>How many points there are.</returns>
    private int ReadLine()
    {
        CollectionsMarshal.AsSpan(mValidLine.Points).CopyTo(mDrawPosArr1);
        return mValidLine.Points.Count;
    }
}
