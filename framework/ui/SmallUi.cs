using Engine;

/// <summary>Takes touches where nothing is to be seen.</summary>
public class Touchable : Text;

public class LoadExamples : Component
{
    public void LoadExample(string level) => Scene.Load(level);
}
