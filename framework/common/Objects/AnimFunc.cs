using Engine;

/// <summary>What animations call to begin anew.</summary>
public class AnimFunc : Component
{
    public void clear()
    {
        var animator = Get<Animator>();
        animator.SetInt("MeMeID", 0);
        animator.SetInt("isLead", 0);
    }
}
