using Vortan.Core;

namespace Vortan.Data.Save;

public enum OnlineBattleType
{
    Casual = 9,
    Rating,
    Friend,
    Tournament,
    Dop,
}

// What lets the client find out after a restart that a battle was interrupted, and small memories of the online battle screens.
public sealed partial class LocalSaveData
{
    private static bool HasKey(Api.SessionInfo? session) => !string.IsNullOrEmpty(session?.SessionKey.Str);

    /// <summary>The story, tower or tutorial battle that is being fought.</summary>
    public sealed class StoryBattleCash : LocalSaveBase
    {
        private Api.SessionInfo? sessionInfo_;
        private OpenRecord battleSetting_ = new(),
            staticData_ = new();

        [NonSerialized]
        private int retryCount_;
        private bool isRestore_;
        private OpenRecord restoreData_ = new();

        public Api.SessionInfo? sessionInfo => sessionInfo_;

        /// <summary>The battle's input, and what the screens need to go on after it.</summary>
        public OpenRecord battleSetting => battleSetting_;
        public OpenRecord staticData => staticData_;
        public int retryCount => retryCount_;

        /// <summary>The record holds a battle in progress.</summary>
        public bool isRestore => isRestore_;
        public OpenRecord restoreData => restoreData_;
        public bool isCash => HasKey(sessionInfo_);

        public void SetBattleSetting(Api.SessionInfo sessionInfo, object battleSetting, object? staticData = null)
        {
            sessionInfo_ = sessionInfo;
            battleSetting_.SetCopy(battleSetting);
            staticData_.Set(staticData);
        }

        /// <param name="restoreData">An empty record, which tells only the versions.</param>
        public void SetResotreVersion(object restoreData)
        {
            isRestore_ = false;
            restoreData_.SetCopy(restoreData);
        }

        public void SetRestoreData(object restoreData)
        {
            isRestore_ = true;
            restoreData_.SetCopy(restoreData);
        }

        public void AddRetryCount() => retryCount_++;

        /// <summary>The battle is over or given up.</summary>
        public override void Delete()
        {
            retryCount_ = 0;
            base.Delete();
        }
    }

    /// <summary>The online battle whose result has not been sent.</summary>
    public sealed class OnlineBattleCash : LocalSaveBase
    {
        private Api.SessionInfo? sessionInfo_;
        private OnlineBattleType onlineBattleType_;
        private byte result_;
        private bool isAborted_,
            isShifted_,
            isUnopened_;
        private OpenRecord terms_ = new();
        private List<int> beaten_ = [],
            lost_ = [];

        public Api.SessionInfo? sessionInfo => sessionInfo_;
        public OnlineBattleType onlineBattleType => onlineBattleType_;

        /// <summary>As the servers count it. Until the battle ends, it is one that was left.</summary>
        public byte result => result_;
        public bool isAborted => isAborted_;

        /// <summary>The opponent left, and the computer played on.</summary>
        public bool isShifted => isShifted_;
        public List<int> beaten => beaten_;
        public List<int> lost => lost_;
        public bool isCash => isUnopened || HasKey(sessionInfo_);

        /// <summary>The opponent is known, but the servers have not heard yet that the battle begins.</summary>
        public bool isUnopened => isUnopened_;

        /// <summary>With what it is to be opened.</summary>
        public OpenRecord terms => terms_;

        public void SetUnopened(OnlineBattleType type, Api.SessionInfo session, object terms)
        {
            SetCash(type, session);
            isUnopened_ = true;
            terms_ = new();
            terms_.SetCopy(terms);
        }

        public void SetCash(OnlineBattleType type, Api.SessionInfo session)
        {
            const byte left = 3;
            (onlineBattleType_, sessionInfo_, isUnopened_) = (type, session, false);
            SetResult(left, isAborted: true, isShifted: false, [], []);
        }

        public void SetResult(byte result, bool isAborted, bool isShifted, List<int> beaten, List<int> lost) =>
            (result_, isAborted_, isShifted_, beaten_, lost_) = (result, isAborted, isShifted, beaten, lost);

        public void ClearCash() => (sessionInfo_, isUnopened_) = (null, false);
    }

    /// <summary>The latest results, the oldest first.</summary>
    public sealed class OnlineBattleResults : LocalSaveBase
    {
        private const int resultMaxCount = 10;
        private List<OpenRecord> ratingResults_ = [],
            casualResults_ = [];

        public IReadOnlyList<OpenRecord> ratingResults => ratingResults_;
        public IReadOnlyList<OpenRecord> casualResults => casualResults_;

        public void AddResult(object result, OnlineBattleType type)
        {
            if (type is not (OnlineBattleType.Casual or OnlineBattleType.Rating))
                return;
            var list = type == OnlineBattleType.Casual ? casualResults_ : ratingResults_;
            var record = new OpenRecord();
            record.Set(result);
            list.Add(record);
            if (list.Count > resultMaxCount)
                list.RemoveRange(0, list.Count - resultMaxCount);
            SetDirty();
        }
    }

    /// <summary>Battles that were left before their end; the next opponent is told.</summary>
    public sealed class EliminationCash : LocalSaveBase
    {
        private int unjustCount;

        public int UnjustCount => unjustCount;

        public void IncrementUnjustCount() => unjustCount++;

        public void DecrementUnjustCount() => unjustCount = Math.Max(unjustCount - 1, 0);
    }

    /// <summary>The notice about limits that was shown last.</summary>
    public sealed class RatingRestriction : LocalSaveBase
    {
        private int seasonId,
            index;

        public int SeasonId => seasonId;
        public int Index => index;

        public void SetSeason(int seasonId, int index)
        {
            this.seasonId = seasonId;
            Set(ref this.index, index);
        }
    }

    /// <summary>A message to this player alone.</summary>
    public sealed class TournamentMessageCash : LocalSaveBase
    {
        private bool isCashed;
        private long receiveDate,
            notifyEndDate;
        private string messageText = "",
            additionalMessageText = "";

        public bool IsCashed => isCashed;
        public long ReceiveDate => receiveDate;
        public long NotifyEndDate => notifyEndDate;
        public string MessageText => messageText;
        public string AdditionalMessageText => additionalMessageText;

        public void UpdateData(long receiveDate, long notifyEndDate, string messageText, string additionalMessageText)
        {
            (this.receiveDate, this.notifyEndDate, this.messageText, this.additionalMessageText) = (
                receiveDate,
                notifyEndDate,
                messageText,
                additionalMessageText
            );
            Set(ref isCashed, true);
        }
    }

    /// <summary>The quick message that the player sent last.</summary>
    public sealed class PvPMessageCash : LocalSaveBase
    {
        private int messageIdCash;

        public int MessageIdCash => messageIdCash;

        public void SetMessageIdCash(int id) => Set(ref messageIdCash, id);
    }

    /// <summary>The battle mode last chosen on the page of online battles.</summary>
    public sealed class PvPModeSelectCash : LocalSaveBase
    {
        private int pvpSelectIDCash;

        public int PvPSelectIDCash => pvpSelectIDCash;

        public void SetSelectIDCash(int id) => Set(ref pvpSelectIDCash, id);
    }

    /// <summary>Scenes of the story go on by themselves.</summary>
    public sealed class DemoAutoSetting : LocalSaveBase
    {
        private bool _isStoryAuto;

        public bool isStoryAuto => _isStoryAuto;

        public void SetStoryAuto(bool flag) => Set(ref _isStoryAuto, flag);
    }
}
