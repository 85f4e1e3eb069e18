using Engine;

namespace Showcase.Writing;

/// <summary>Types into the field on its object, and selects the last letters.</summary>
public sealed class Typist : Component
{
    public string Words = "";
    public int Selected;

    protected override void OnStart()
    {
        var field = Get<TextInput>();
        field.Focus();
        field.Content = Words;
        field.Select(Words.Length - Selected, Words.Length);
    }
}
