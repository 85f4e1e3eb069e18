-- What the screens say.
return {
    Games = { en = "Games", zh = "全部游戏" },
    Level = { en = "Level %d", zh = "第 %d 关" },
    Done = { en = "%d of %d", zh = "%d / %d" },

    Pause = { en = "Pause", zh = "暂停" },
    Settings = { en = "Settings", zh = "设置" },
    Music = { en = "Music", zh = "音乐" },
    Sound = { en = "Sound", zh = "音效" },
    Language = { en = "Language", zh = "语言" },
    GoOn = { en = "Continue", zh = "继续" },

    Won = { en = "Level complete!", zh = "过关啦！" },
    Lost = { en = "Not this time", zh = "差一点点" },
    Next = { en = "Next", zh = "下一关" },
    Again = { en = "Try again", zh = "再试一次" },
    AllDone = { en = "All games", zh = "全部游戏" },

    Quit = { en = "Stop playing?", zh = "要退出游戏吗？" },
    Yes = { en = "Quit", zh = "退出" },
    No = { en = "Stay", zh = "留下" },
}
