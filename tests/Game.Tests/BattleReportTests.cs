/*
 * Drives a battle report with a pretended upload, server and player, and counts how often each is
 * used. The report uploads its pages, sends the result with the number of pages and, when either
 * step can be repeated, asks the player before it starts again with the upload. Everything happens
 * at once, so Finish can run the steps to their end without frames.
 */
using System.Collections;
using Glyphset.Runtime;
using Vortan.Engine;
using Vortan.Matches;

namespace Vortan.Tests;

/// <summary>A result reaches the server, or its wait ends.</summary>
public sealed class BattleReportTests
{
    /// <summary>
    /// The first status leads to a question and another try, the second ends the report without
    /// one.
    /// </summary>
    private const short PagesMissing = 11151,
        Refused = 2;

    /// <param name="statuses">What the server answers, one after the other; 0 takes the result.</param>
    /// <param name="isWilling">Whether the player wants to try again.</param>
    [Theory]
    [InlineData(new short[] { 0 }, true, 1, true)]
    [InlineData(new short[] { PagesMissing, PagesMissing, 0 }, true, 3, true)]
    [InlineData(new short[] { PagesMissing, 0 }, false, 1, false)]
    [InlineData(new short[] { Refused, 0 }, true, 1, false)]
    public void WhatIsMissingIsSentAgain(short[] statuses, bool isWilling, int sent, bool isTaken)
    {
        // The count of results also picks the next status, so a report that sends more often than
        // its case allows runs off the array and fails.
        var (uploads, results) = (0, 0);
        var report = new BattleReport<Answer>
        {
            Upload = done =>
                Say(() =>
                {
                    uploads++;
                    done(true, 2);
                }),
            Send = (pages, taken, refused) =>
            {
                Assert.Equal(2, pages);
                var answer = new Answer(statuses[results++]);
                if (answer.ResultStatus == 0)
                    taken(answer);
                else
                    refused(answer);
                return new Done();
            },
            Ask = answer => Say(() => answer(isWilling)),
        };
        Finish(report.Run());
        // Uploads and results are equal in number because each new try uploads the pages again.
        // The report is done even when no answer was taken.
        Assert.Equal((sent, sent, isTaken, true), (uploads, results, report.Answer != null, report.IsDone));
    }

    /// <summary>An upload that fails asks before anything is sent.</summary>
    [Fact]
    public void NoResultGoesWithoutItsPages()
    {
        var (uploads, results) = (0, 0);
        // The first upload reports failure and the second success with 2 pages, so two uploads
        // lead to a single result.
        var report = new BattleReport<Answer>
        {
            Upload = done => Say(() => done(++uploads == 2, uploads)),
            Send = (_, taken, _) =>
            {
                results++;
                taken(new Answer(0));
                return new Done();
            },
            Ask = answer => Say(() => answer(true)),
        };
        Finish(report.Run());
        Assert.Equal((2, 1), (uploads, results));
    }

    private sealed class Answer(short status) : Response(0, status)
    {
        public override short CmdId => 0;
    }

    private sealed class Done : IWait
    {
        public bool IsDone => true;
    }

    /// <summary>
    /// As an iterator it does nothing when called; the action runs when Finish takes the first
    /// step.
    /// </summary>
    private static IEnumerator Say(Action what)
    {
        what();
        yield break;
    }

    /// <summary>
    /// Runs nested steps to their end before the outer ones go on. Other things that are yielded,
    /// such as waits, are passed over, which is enough as Done is done from the start.
    /// </summary>
    private static void Finish(IEnumerator steps)
    {
        while (steps.MoveNext())
            if (steps.Current is IEnumerator inner)
                Finish(inner);
    }
}
