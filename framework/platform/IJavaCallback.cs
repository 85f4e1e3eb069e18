namespace Android;

/// <summary>Waits for an answer of the Java side. What isn't there refuses at once, so that nobody waits in vain.</summary>
internal interface IJavaCallback
{
    const string NotThere = "not support";

    void Refuse();
}
