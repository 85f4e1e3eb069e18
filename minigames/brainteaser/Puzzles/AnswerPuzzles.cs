using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>One of several buttons is the answer.</summary>
public sealed class ButtonsLevelBehavior0 : LevelBehavior
{
    public int MatchIndex;
    public List<SceneButton> buttons = [];

    /// <param name="id">The number of the button, from 0.</param>
    public void OnButtonClick(int id)
    {
        Allow(false);
        var place = buttons[id].Transform.Position;
        if (id == MatchIndex)
            PassAt(place);
        else
            Refuse(place, () => Allow(true));
    }

    protected override void OnStart()
    {
        for (var i = 0; i < buttons.Count; i++)
        {
            var id = i;
            buttons[i].Clicked.Add(() => OnButtonClick(id));
        }
    }

    private void Allow(bool on) => buttons.ForEach(button => button.Interactable = on);
}

/// <summary>The answer is typed.</summary>
public sealed class InputLevelBehavior : LevelBehavior
{
    public TextInput inputField = null!;
    public SceneButton Btn_Submit = null!;
    public List<string> Answer = [];

    public void Submit()
    {
        if (!Btn_Submit.Interactable)
            return;

        Btn_Submit.Interactable = false;
        var place = Btn_Submit.Transform.Position;
        if (Answer.Contains(inputField.Content))
            PassAt(place);
        else
            Refuse(place, () =>
            {
                Btn_Submit.Interactable = true;
                inputField.Content = "";
            });
    }

    protected override void OnStart()
    {
        Btn_Submit.Clicked.Add(Submit);
        inputField.Submitted.Add(_ => PressEnter());
    }

    private void PressEnter()
    {
        if (!Scene.FindAll<Lid>().Exists(lid => lid.Blocks(Btn_Submit.Object)))
            Submit();
    }
}
