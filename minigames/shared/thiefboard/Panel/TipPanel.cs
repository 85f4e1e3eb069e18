using System.Numerics;
using Engine;
using TinyStaticData;

namespace ThiefBoard;

/// <summary>Explains what is new in a level. A press anywhere closes it.</summary>
public sealed class TipPanel : SingletonNode<TipPanel>
{
    private const int Headline = 30810013;

    public Text txt = null!;

    // What is explained, each with a picture and a text.
    public SceneObject part1 = null!;
    public SceneObject part2 = null!;
    public SceneObject part3 = null!;
    public SceneObject part4 = null!;

    public void ShowPnael(int index)
    {
        Object.Active = true;
        txt.Content = TinyLang.Get(Headline);
        Tweens.Kill(txt.Transform);
        txt.Transform.LocalScale = Vector3.One;
        txt.Transform.ScaleTo(0.8f, 1).Loops(-1, Loop.BackAndForth);
        switch (index)
        {
            case 2:
                Fill(part3, 30810005, 30810006);
                break;
            case 3:
                Fill(part1, 30810007, 30810008);
                break;
            case 4:
                Fill(part1, 30810009, 30810010);
                break;
            case 5:
                Fill(part2, 30810011, 30810012);
                break;
            case 6:
                Fill(part4, 30810014);
                break;
        }
    }

    protected override void OnStart() => Object.Active = false;

    protected override void OnUpdate()
    {
        if (Input.WasPressed(Key.MouseLeft))
            Object.Active = false;
    }

    private static void Fill(SceneObject part, params int[] texts)
    {
        part.Active = true;
        part.Get<Text>(In.Children).Content = string.Join('\n', texts.Select(TinyLang.Get));
    }
}
