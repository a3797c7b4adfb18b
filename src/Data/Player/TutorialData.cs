using System.Globalization;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>
    /// Tutorials that the player has seen, and game modes that were introduced. The server keeps them as texts by key: a group
    /// number, and two texts of 100 flags each.
    /// </summary>
    public sealed partial class TutorialData
    {
        public const int TUTORIAL_GROUP_MAX = 17,
            KVS_ALLOW_LENGTH = Progress.Flags;
        public const string TUTORIAL_FIRST_KEY = Progress.StageKey,
            TUTORIAL_END_KEY = Progress.LessonsKey,
            GAMEMODE_INTRODUCTION_END_KEY = Progress.ModesKey,
            GAMEMODE_CONVERT_VERSION_KEY = "game_mode_convert_version";

        private readonly List<Data> tutorialAndGameModeUnlockKVSList = [];

        public sealed class Data
        {
            public string key = "",
                value = "";
        }

        /// <summary>How far the player is in the first tutorial, see <see cref="FIRST_TUTORIAL_GROUP_TYPE"/>.</summary>
        public int GroupId => Progress.Stage;
        public bool isEndFirstTutorial => Progress.IsOnOwnFeet;

        /// <summary>The guide pays for panels of this fighter.</summary>
        public bool IsGuidePaying(int fighter) => Progress.IsGuidePaying(fighter);

        public bool isStepClear(TUTORIAL_STEP_TYPE step) => IsSet(TUTORIAL_END_KEY, (int)step);

        public bool isCompleteIntroduction(int gameModeId) => IsSet(GAMEMODE_INTRODUCTION_END_KEY, gameModeId);

        public bool isGameModeUnlockClear(UNLOCK_TYPE type) => isCompleteIntroduction((int)type);

        public bool isGameModeUnlockClear(int gameModeId) => isCompleteIntroduction(gameModeId);

        /// <summary>The text to send to the server for one more flag. Nothing changes here before the server has confirmed it.</summary>
        public string GetUpdateStepId(int stepId) => With(TUTORIAL_END_KEY, stepId);

        public string GetUpdateCompleteIntroductionValue(int gameModeId) => With(GAMEMODE_INTRODUCTION_END_KEY, gameModeId);

        public void UpdateGroupId(int groupId) => Set(TUTORIAL_FIRST_KEY, groupId.ToString(CultureInfo.InvariantCulture));

        public void UpdateStepId(int stepId) => Set(TUTORIAL_END_KEY, GetUpdateStepId(stepId));

        public void UpdateCompleteIntroduction(int gameModeId) =>
            Set(GAMEMODE_INTRODUCTION_END_KEY, GetUpdateCompleteIntroductionValue(gameModeId));

        /// <summary>Takes what the server has. Keys that it did not send keep their values.</summary>
        public void UpdateTutorialAndGameModeUnlockKVSList(IEnumerable<Api.KvsEntry> kvsList)
        {
            foreach (var entry in kvsList)
                Set(entry.Keyname.ToString(), entry.Value.ToString());
        }

        private Progress Progress => new(key => Find(key)?.value);

        private Data? Find(string key) => tutorialAndGameModeUnlockKVSList.Find(data => data.key == key);

        private void Set(string key, string value)
        {
            if (Find(key) is { } data)
                data.value = value;
            else
                tutorialAndGameModeUnlockKVSList.Add(new Data { key = key, value = value });
        }

        private bool IsSet(string key, int position)
        {
            if (Find(key) is { value.Length: not KVS_ALLOW_LENGTH })
                Engine.Log.Info("KVS Value Length Format is Wrong.");
            return Progress.IsSet(key, position);
        }

        private string With(string key, int position) => Progress.With(key, position);
    }
}
