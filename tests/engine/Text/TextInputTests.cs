using System.Globalization;
using System.Numerics;

namespace Engine.Tests;

public sealed class TextInputTests : EngineTest
{
    private readonly List<string> told = [];
    private readonly TextInput input;

    public TextInputTests()
    {
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        canvas.Add<GraphicRaycaster>();
        var ground = Scene.Create("Field", canvas.Object).Add<Image>();
        ground.UiRect.Size = new Vector2(300, 60);
        ground.Object.Active = false;
        input = ground.Add<TextInput>();
        input.Label = Scene.Create("Label", ground.Object).Add<Text>();
        input.Label.UiRect.Size = new Vector2(280, 60);
        input.Label.RaycastTarget = false;
        input.Placeholder = Scene.Create("Placeholder", ground.Object).Add<Text>();
        input.Placeholder.RaycastTarget = false;
        input.Changed.Add(text => told.Add("changed " + text));
        input.Submitted.Add(text => told.Add("submitted " + text));
        input.Ended.Add(text => told.Add("ended " + text));
        ground.Object.Active = true;
        Play.RunFrames(2);
    }

    [Fact]
    public void A_touched_field_takes_text_until_the_return_key_which_does_nothing_else()
    {
        Play.Type("lost");
        Play.Tap("Canvas/Field");
        Play.RunFrames();
        Assert.True(input.IsEditing);
        Play.Type("Nam");
        Play.Press(Key.Return);

        Assert.True(Input.IsUsed(Key.Return));
        Assert.False(input.IsEditing);
        Assert.Equal(["changed Nam", "submitted Nam", "ended Nam"], told);
        Assert.Equal("Nam", input.Label!.Content);
        Assert.False(input.Placeholder!.Enabled);

        Play.Press(Key.Return);
        Assert.False(Input.IsUsed(Key.Return));
    }

    [Fact]
    public void The_caret_never_stands_within_a_letter()
    {
        string[] pieces = ["a ", "😀", "ที่", "e\u0301", "\n"];
        Key[] keys = [Key.Backspace, Key.Left, Key.Right, Key.Up, Key.Down, Key.Home, Key.End];
        input.IsMultiline = true;
        input.Focus();
        for (var i = 0; i < 200; i++)
        {
            Play.Run(1); // or it would be a double click
            Play.Type(pieces[Chance.Range(0, pieces.Length)]);
            Play.Press(keys[Chance.Range(0, keys.Length)]);
            Play.Press(Play.PointOf("Canvas/Field") + new Vector2(Chance.Range(-150, 150), 0));
            Play.Release();
            Assert.Contains(input.Caret, StringInfo.ParseCombiningCharacters(input.Content).Append(input.Content.Length));
        }
    }

    [Fact]
    public void Escape_takes_back_what_was_typed_and_hiding_a_field_ends_it()
    {
        input.Content = "old";
        input.Focus();
        Play.Type(" new");
        Play.Press(Key.Escape);
        Assert.Equal("old", input.Content);

        input.Focus();
        Play.Type("er");
        input.Object.Active = false;
        Assert.Equal(["changed old", "changed old new", "changed old", "ended old", "changed older", "ended older"], told);
        Assert.Null(Input.TypingPlace);
    }

    [Theory]
    [InlineData(TextKind.Any, 0, "a\n\tb", "a b")]
    [InlineData(TextKind.Any, 3, "天地玄黄", "天地玄")]
    [InlineData(TextKind.Any, 2, "a😀", "a")]
    [InlineData(TextKind.WholeNumber, 0, "-1-2a.5", "-125")]
    [InlineData(TextKind.DecimalNumber, 0, "1.2.5", "1.25")]
    [InlineData(TextKind.LettersAndDigits, 0, "a b_ç7", "abç7")]
    [InlineData(TextKind.Pin, 4, "12345", "1234")]
    public void A_field_takes_only_its_kind_of_text(TextKind kind, int limit, string typed, string expected)
    {
        (input.Kind, input.CharacterLimit) = (kind, limit);
        input.Focus();
        Play.Type(typed);
        Assert.Equal(expected, input.Content);
    }

    [Fact]
    public void Keys_edit_select_copy_and_paste()
    {
        input.Focus();
        Play.Type("one two😀");
        Play.Press(Key.Backspace);
        Assert.Equal("one two", input.Content);
        Play.Press(Key.Left, Key.LeftControl, Key.LeftShift);
        Assert.Equal("two", input.Selection);
        Play.Press(Key.X, Key.LeftControl);
        Play.Press(Key.Home);
        Play.Press(Key.V, Key.LeftControl);
        Assert.Equal(("twoone ", 3), (input.Content, input.Caret));
        Play.Press(Key.A, Key.LeftControl);
        Play.Type("x");
        Assert.Equal("x", input.Content);
    }

    [Fact]
    public void Keys_of_one_frame_are_taken_in_their_order()
    {
        input.Focus();
        Play.RunFrames();
        Input.Post(new InputEvent(InputKind.Text, Text: "fast"));
        foreach (var key in new[] { Key.Home, Key.LeftShift, Key.Right })
            Input.Post(new InputEvent(InputKind.KeyDown, Key: key));
        Input.Post(new InputEvent(InputKind.KeyUp, Key: Key.LeftShift));
        Input.Post(new InputEvent(InputKind.Text, Text: "l"));
        Play.RunFrames();
        Assert.Equal("last", input.Content);
    }

    [Fact]
    public void A_password_is_shown_as_dots_and_never_copied()
    {
        Clipboard.Text = "before";
        input.Kind = TextKind.Password;
        input.Focus();
        Play.Type("secret");
        Play.Press(Key.A, Key.LeftControl);
        Play.Press(Key.C, Key.LeftControl);
        Assert.Equal("●●●●●●", input.Label!.Content);
        Assert.Equal("before", Clipboard.Text);
    }

    [Fact]
    public void What_an_input_method_composes_is_shown_but_not_yet_taken()
    {
        input.Focus();
        Play.Type("ab");
        Play.Press(Key.Left);
        Input.Post(new InputEvent(InputKind.Composition, Text: "ni"));
        Play.RunFrames();
        Assert.Equal(("anib", "ab"), (input.Label!.Content, input.Content));

        Input.Post(new InputEvent(InputKind.Composition, Text: ""));
        Play.Type("你");
        Assert.Equal(("a你b", "a你b"), (input.Label.Content, input.Content));
        Assert.NotNull(Input.TypingPlace);
    }

    [Fact]
    public void A_touch_sets_the_caret_and_a_long_text_moves_to_show_it()
    {
        input.Content = "iiii iiii";
        input.Focus();
        Play.RunFrames();
        Play.Press(Play.PointOf("Canvas/Field") - new Vector2(139, 0));
        Play.RunFrames();
        Assert.Equal(0, input.Caret);
        Play.Release();

        Play.Type(new string('w', 40));
        var character = input.Label!.Generator.Characters[input.Caret];
        Assert.InRange(character.Left + input.Label.UiRect.AnchorOffset.X, -140, 140);
        Play.Press(Key.Home);
        Assert.Equal(0, input.Label.UiRect.AnchorOffset.X);
    }

    [Fact]
    public void Who_hears_that_a_field_is_left_can_select_another_than_the_touched_one()
    {
        var (touched, chosen) = (AddCopy("Touched", -200), AddCopy("Chosen", 200));
        Play.RunFrames();
        input.Ended.Add(_ => chosen.Focus());
        input.Focus();
        Play.Tap("Canvas/Touched");
        Assert.Equal((false, true), (touched.IsEditing, chosen.IsEditing));
    }

    [Fact]
    public void Who_takes_a_text_can_ask_for_the_next_one()
    {
        input.Submitted.Add(_ =>
        {
            input.SetSilently("");
            input.Focus();
        });
        input.Focus();
        foreach (var text in new[] { "one", "two" })
        {
            Play.Type(text);
            Play.Press(Key.Return);
        }

        Assert.Equal(["changed one", "submitted one", "ended ", "changed two", "submitted two", "ended "], told);
        Assert.True(input.IsEditing);
    }

    [Fact]
    public void A_field_built_by_code_has_a_caret_of_its_own()
    {
        var form = Scene.Create("Form", Scene.Get<Canvas>().Object).Add<UiRect>();
        var fields = new List<TextInput>();
        foreach (var text in new[] { "first", "second" })
        {
            var field = Scene.Create(text, form.Object).Add<TextInput>();
            field.Label = field.Add<Text>(); // its caret stands in the form, like that of the other
            field.Content = text;
            fields.Add(field);
        }

        foreach (var field in fields)
        {
            field.Focus();
            Play.RunFrames();
            var end = field.Label!.UiRect.PointToWorld(new Vector3(field.Label.Generator.Characters[field.Caret].Left, 0, 0));
            Assert.Equal(end.X, Input.TypingPlace!.Value.Center.X, 2f);
        }
    }

    [Fact]
    public void A_field_that_is_switched_off_takes_no_more_and_takes_its_caret_with_it()
    {
        input.Focus();
        Play.Type("a");
        Scene.Get<Canvas>().Add<CanvasGroup>().Interactable = false;
        Play.Type("b");
        Assert.Equal(["changed a", "ended a"], told);

        input.DestroyNow();
        Assert.Null(Scene.Find("Canvas/Field/Caret"));
    }

    [Fact]
    public void A_label_may_get_another_text_and_a_field_none()
    {
        input.Focus();
        Play.Type("Name");
        input.Label!.Content = "";
        Play.Press(Key.End);
        input.Content = null!;
        Assert.Equal(["changed Name", "changed "], told);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Several_lines_are_walked_with_the_arrow_keys()
    {
        input.IsMultiline = true;
        input.Focus();
        Play.Type("first");
        Play.Press(Key.Return);
        Play.Type("second");
        Play.Press(Key.Up);
        Play.Press(Key.Home);
        Play.Type("> ");
        Play.Press(Key.Down);
        Play.Press(Key.End);
        Play.Type(".");
        Assert.Equal("> first\nsecond.", input.Content);
        Assert.Empty(Play.Errors);
    }

    private TextInput AddCopy(string name, float y)
    {
        var copy = Scene.Create(input, input.Object.Parent);
        copy.Object.Name = name;
        copy.Get<UiRect>().AnchorOffset = new Vector2(0, y);
        return copy;
    }
}
