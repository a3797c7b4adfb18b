using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>
/// Plays movements of one animator for a component that has several of them. Asking again for what already plays
/// changes nothing; between two movements the animator is off.
/// </summary>
public sealed class AnimatorWrapper
{
    private Animator animator = null!;
    private Component owner = null!;
    private Routine? routine;
    private string state = "";

    public bool IsAnimationEnd { get; private set; }

    public void InitAnimator(Animator animator, Component owner)
    {
        (this.animator, this.owner) = (animator, owner);
        animator.Enabled = false;
    }

    /// <param name="startTime">Share of the movement that is skipped.</param>
    public void PlayAnimation(string stateName, int layerIndex = 0, bool isLoop = false, bool isForce = false, float startTime = 0)
    {
        // What was hidden in the middle of its movement has not come to its end, but it does not play either.
        var isPlaying = state == stateName && routine is null or { IsDone: false };
        if (!owner.Exists() || (isPlaying && !isForce))
            return;
        owner.Stop(routine);
        routine = null;
        (state, IsAnimationEnd, animator.Enabled) = (stateName, false, true);
        animator.Play(stateName, layerIndex, startTime);
        if (!isLoop)
            routine = owner.Run(End());

        IEnumerator End()
        {
            while (!animator.IsOver(layerIndex))
                yield return null;
            (state, IsAnimationEnd, animator.Enabled) = ("", true, false);
        }
    }
}
