-- A battle while it is played: its header, and the names of big skills.
local Assets = require "assets"
local Battles = require "battles"
local Games = require "games"
local Language = require "language"
local Report = require "report"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"
local Tables = require "tables"
local Engine, War = Client.Engine, Client.War.Battle
local Tweens, AssetLoader = Engine.Tweens, Client.War.Base.AssetLoader

local Battle = Screen.class()
Battle.isDecided = true -- before it begins: who has lost it can't do better
local STAGE = "battle/stage/battle.template"
local BALANCE = 400 -- the length of the bar that weighs both sides' life
local WEAPONS = { ["13"] = 13, ["14"] = 14 }
local HINT, TIP = 3, 3 -- how long it is seen, and its number as a state of bubbles
local HEAP, SWING = 6, 0.6 -- pieces of laundry on somebody, and how long whoever has dug fast goes on tapping
local GRADES = { [60110] = "★", [60042] = "★★", [60043] = "★★★", [60044] = "★★★★" }
local POOLED = { "ParticleSystemDriver", "BuffFx", "BuffIcon", "MpEffect", "HudEffect", "IntroductionBubble", "WinningStreak" }
local RIBBON = 1.4 -- so long the name of a skill is seen
local READING, READ = 0.5, 3 -- how fast the battle goes on while the player reads who somebody is, and for how long
local SLOW, SLOWLY = 0.25, 0.2 -- the last blow: its speed, and how long it lasts in the battle's own time

--- @param game Battles.game
function Battle:Show(game, level)
    self.game, self.level, self.round, self.homes, self.isReading = game, level, 1, {}, false
    Client.War.Base.Config.EnableMoveAttackBehaviour, Client.War.Base.Config.EnableDimEffect, Client.War.Base.Config.EnableCrazingBehaviour = true, true, true
    self.parts.Picture.Sprite = Assets.get(game.card.Picture)
    AssetLoader.LoadAssetAsync(STAGE, nil, function(template)
        if not template then
            return self:Close()
        end
        self:OnTap("Pause", function() self:Pause() end)
        self:OnTap("Skip", function() self:Skip() end)
        self.player = Engine.Scene.Create(template):Get(War.BattlePlayer)
        self:Listen()
        self:Begin()
    end)
end

function Battle:Translate()
    self.parts.Title.Content = Games.title(self.game)
    self.parts.Level.Content = Language.text("Level", self.level)
    self.parts.Round.Content = Language.text("Round", self.round)
    if self.player then
        Report.introduce(self.player, self.fighters)
        Report.translate(self.lines)
        self:NameBoss()
        if self.player.hub then
            self:TranslateScene(self.player.hub.Object)
            self:TranslateBubble(self.player.hub.bubbleManager)
        end
    end
end

--- Writes a boss's name on his bar.
--- @return boolean whether there is one
function Battle:NameBoss()
    local bar = self.player.hub and self.player.hub.Object:FindChild("CanvasHud/Boss/Layers/Name")
    if not bar then
        return false
    end
    for _, fighter in pairs(self.fighters) do
        if fighter.isBoss then
            bar:Get(Engine.Text).Content = Report.nameOf(fighter.hero)
        end
    end
    return true
end

--- What comes and goes in a battle is kept until the next one begins.
local function emptyPools()
    local pool = Client.War.Base.SceneObjectPool.GetTemplatePool()
    for _, kind in ipairs(POOLED) do
        pool:SetActive(Client.War.Base.PoolType[kind], true)
        pool:ClearPool(Client.War.Base.PoolType[kind], true)
    end
end

--- Loads the battle behind a cover.
function Battle:Begin()
    emptyPools()
    local cover = self.parts.Cover
    Tweens.Kill(cover)
    cover.Object.Active, cover.Alpha = true, 1
    self.heap, self.dugUntil = 0, 0
    self.fighters, self.won, self.absent, self.lines = Report.feed(self.player, self.level, function() return self.heap > 0 end)
    Sounds.playMusic(Report.isBoss(self.level) and "boss" or "battle")
    self.player:Load()
end

--- Puts the texts of a scene into the player's language. "{0}" is who is meant.
function Battle:TranslateScene(scene)
    for _, line in pairs(scene:FindAll(Client.War.UI.LocalizationText, Engine.In.AllChildren)) do
        local words, step = Tables.get("words")[line.TextKey][Language.current()], self.player:GetPlayingEpisode()
        line:Get(Engine.Text).Content = words:gsub("{0}", function() return Report.nameOf(self.fighters[step.caster].hero) end)
    end
end

--- Opens the bubble of who was tapped, or asks for that, once more.
function Battle:TranslateBubble(bubbles)
    local node = bubbles.actorNode
    if node then
        local state = bubbles.introductionBubble:Get(War.BattleIntroductionBubble).curState
        bubbles:DestroyBattleIntroductionBubble()
        bubbles:Show(node, state, Report.hint())
    end
end

--- All battles share the listeners.
local function forgetListeners()
    Client.War.Common.GameSchemeProxy.OnTranslateSceneObject = nil
    for _, event in ipairs { "OnLoadingCompleted", "OnBattleEvent", "OnRoundBegin", "OnBattleHpChange", "OnBattleLuaCallBack", "OnRoleDeadInfo", "OnBattleRolePropChanged", "OnBattleBossHpChange", "OnBattleSuspend" } do
        War.BattleEvent[event] = nil
    end
end

function Battle:Listen()
    Client.War.Common.GameSchemeProxy.OnTranslateSceneObject = function(scene) self:TranslateScene(scene) end
    Client.War.Base.UtilityTool.GetLanguage = function(key) return GRADES[key] end
    self.hearTap = function()
        Tweens.CallLater(0, function() self:Read() end) -- others answer the tap
        return self:Dig()
    end
    self.player:RegisterLoadingCompleteHandler(function()
        self.player.hub.input:RegisterOnClickHandler(self.hearTap)
        self.player:Play()
    end)
    self.player:RegisterBattleEventHandler(function(event) self:Hear(event) end)
    self.player:RegisterRoundEventHandler(function(round) self:ShowRound(round) end)
    self.player:RegisterOnHpChangedHandler(function(change, _, id)
        self:Weigh(self.fighters[id].isOwn, change)
        if change > 0 then
            self:MarkFallen(id, false) -- he may have returned
        end
    end)
    self.player:RegisterOnLuaCallbackHandler(function(text) self:MoveWeapon(text:match("^(%a+)#(%d+)")) end)
    self.player:RegisterOnHitHandler(function(_, taken) self:ShowDamage(taken) end)
    War.BattleEvent.OnBattleSuspend = function() self.heap = HEAP end
    self.player:RegisterOnRoleDeadHandler(function(id) self:MarkFallen(id, true) end)
    self.player:RegisterRolePropChangedHandler(function(who, change)
        if change == Report.LAST_BLOW then
            self:SlowDown()
        else
            self:ShowSkill(who, change)
        end
    end)
end

function Battle:Hear(event)
    if event == "BattleBegin" then
        Screens.clearBelow(self)
        local cover = self.parts.Cover
        Tweens.FadeTo(cover, 0, 0.2):OnComplete(function() cover.Object.Active = false end)
        self:ShowRound(1)
        self.life = { [true] = 0, [false] = 0 }
        self.parts.Balance.Active = not self:NameBoss() -- his own bar stands there
        self:ShowDamage(0)
        self:SendWeaponsHome() -- the last battle may have been broken off
        self:ShowWeapons(self.absent)
        for id, fighter in pairs(self.fighters) do
            self:Weigh(fighter.isOwn, fighter.full)
            self:MarkFallen(id, false)
            if self.absent[id] then
                self.player:GetRole(id, false):NotifyDead()
            end
        end
    elseif event == "BattleError" then
        self:Leave()
    elseif event == "BattleEnd" and self.isOpen then
        if self.menu and self.menu.isOpen then -- it was opened in the very frame in which the battle ended
            self.menu:Back()
        end
        Games.setDone(self.game, self.level) -- whoever wins: more than seeing it to its end, nobody can do
        Screens.open("result", self, self.won)
    end
end

--- Shows all but those who are still to be called.
function Battle:ShowWeapons(absent)
    for _, id in pairs(WEAPONS) do
        local weapon = self.player:GetWeapon(id, false)
        if weapon then
            weapon.node.Object:FindChild("Figure").Active = not absent[id]
        end
    end
end

function Battle:SetPace()
    Engine.Time.Scale = self.isPaused and 0 or self.isLastBlow and SLOW or self.isReading and READING or 1
end

function Battle:SlowDown()
    self.isLastBlow = true
    self:SetPace()
    Tweens.CallLater(SLOWLY, function()
        self.isLastBlow = false
        if self.player then -- else it was left, and its pace concerns nobody any more
            self:SetPace()
        end
    end)
end

--- While the player reads who somebody is, the battle takes its time.
function Battle:KeepPace()
    local bubble = self.player.hub and self.player.hub.bubbleManager.introductionBubble
    local isReading = bubble ~= nil and bubble:Get(War.BattleIntroductionBubble).curState ~= War.BubbleState.STATE_TIPS_CLICK
    if isReading ~= self.isReading then
        self.isReading = isReading
        self:SetPace()
    end
end

--- Somebody of ours asks for a tap, for a while.
function Battle:Hint()
    local role, bubbles = self.player:GetRole(1, false), self.player.hub.bubbleManager
    bubbles:Show(role.node, TIP, Report.hint())
    self:CloseLater(HINT)
end

--- After a tap: who somebody is can be read for a while, then it makes room for the battle.
function Battle:Read()
    self:KeepPace()
    if self.isReading then
        self:CloseLater(READ)
    end
end

function Battle:CloseLater(seconds)
    local bubbles = self.player.hub.bubbleManager
    Tweens.Kill(self.player)
    Tweens.CallLater(seconds, function()
        bubbles:DestroyBattleIntroductionBubble()
        self:KeepPace()
    end):For(self.player) -- the bubbles wait in a pool when the battle is left
end

--- Shows who is winning, after a side's life has changed.
function Battle:Weigh(isOwn, change)
    self.life[isOwn] = math.max(0, self.life[isOwn] + change)
    local width = BALANCE * self.life[true] / math.max(1, self.life[true] + self.life[false])
    Tweens.Kill(self.parts.Own)
    Tweens.SizeTo(self.parts.Own, Client.System.Numerics.Vector2(width, self.parts.Own.SizeDelta.Y), 0.3)
    Tweens.Kill(self.parts.Knob)
    Tweens.MoveAnchorTo(self.parts.Knob, Client.System.Numerics.Vector2(width + 5, 0), 0.3)
end

--- What a foe has taken, where his bar tells that.
function Battle:ShowDamage(taken)
    local text = self.player.hub.Object:FindChild("CanvasHud/Boss/Layers/Taken")
    if text then
        text:Get(Engine.Text).Content = taken > 0 and string.format("-%d", math.floor(taken)) or ""
    end
end

--- Takes a piece of what lies on somebody away.
function Battle:Dig()
    if self.heap == 0 and Engine.Time.Now > self.dugUntil then
        return false
    end
    self.dugUntil = Engine.Time.Now + SWING
    if self.heap == 0 then
        return true
    end
    local step = self.player:GetPlayingEpisode()
    local piece = step.maskGo and step.maskGo:FindChild("Place/Heap/" .. self.heap)
    if not piece then
        return false
    end
    self.heap = self.heap - 1
    Sounds.play("press")
    local way = self.heap % 2 == 0 and 1 or -1
    Tweens.MoveAnchorTo(piece.Transform, Client.System.Numerics.Vector2(way * 800, 380), 0.3):OnComplete(function() piece.Active = false end)
    Tweens.SpinLocalTo(piece.Transform, Client.System.Numerics.Vector3(0, 0, way * -300), 0.3)
    return true
end

--- Weapons that have been called roll in.
function Battle:CallWeapons()
    for name, id in pairs(WEAPONS) do
        if self.absent[id] then
            local node = self.player:GetWeapon(id, false).node
            local place, home = node.Transform, self.homes[name] or node.Transform.LocalPosition
            self.homes[name] = home
            node.Object:FindChild("Figure").Active = true
            place.LocalPosition = Client.System.Numerics.Vector3(home.X * 1.8, home.Y, home.Z)
            Tweens.MoveLocalTo(place, home, 0.5):Ease(Engine.Ease.OutQuad)
        end
    end
end

--- Weapons roll to the middle, fire, and go home.
function Battle:MoveWeapon(word, id)
    if word == "come" then
        return self:CallWeapons()
    end
    local weapon = WEAPONS[id] and self.player:GetWeapon(WEAPONS[id], false)
    if not weapon or not weapon.node then
        return
    end
    local place = weapon.node.Transform
    if word == "roll" then
        self.homes[id] = self.homes[id] or place.LocalPosition
        Tweens.MoveLocalXTo(place, 0, 0.5):Ease(Engine.Ease.InOutQuad)
    elseif word == "fire" then
        Tweens.PunchPosition(place, Client.System.Numerics.Vector3(0, -0.3 * weapon.node.torward.Y, 0), 0.35, 2)
    elseif word == "home" then
        Tweens.MoveLocalTo(place, self.homes[id], 0.3):Ease(Engine.Ease.InOutQuad)
    end
end

function Battle:SendWeaponsHome()
    for id, home in pairs(self.homes) do
        local place = self.player:GetWeapon(WEAPONS[id], false).node.Transform
        Tweens.Kill(place)
        place.LocalPosition = home
    end
end

--- A cracked panel stays where a card was. Large foes have none.
function Battle:MarkFallen(id, isFallen)
    self:KeepPace()
    local role = self.player:GetRole(id, false)
    if role and role.node and role.hudData.layerCount == 1 then
        role.node.Object:FindChild("Fallen").Active = isFallen
    end
end

function Battle:ShowRound(round)
    self:KeepPace()
    if self.player.hub then
        self.player.hub:Get(War.NodeSnapshotManager, Engine.In.AllChildren):Clear() -- who has changed flies as he is now
    end
    self.round = round
    self.parts.Round.Content = Language.text("Round", round)
    Tweens.PunchScale(self.parts.Round.Transform, Client.System.Numerics.Vector3(0.25, 0.25, 0), 0.4, 3)
    if round == 1 and self.level == 1 and self.player:GetPlayingEpisode() then -- not while the cards are dealt
        self:Hint()
    end
end

function Battle:ShowSkill(caster, place)
    self:KeepPace()
    local skill = Tables.get("skills")[math.floor(place)]
    local fighter = self.fighters[caster]
    local ribbon = self.parts[fighter.isOwn and "OwnSkill" or "FoeSkill"]
    ribbon:Get(Engine.Text, Engine.In.AllChildren).Content = skill[Language.current()]
    Tweens.Kill(ribbon.Transform)
    ribbon.Active = true
    ribbon.Transform.LocalScale = Client.System.Numerics.Vector3(0.3, 0.3, 1)
    Tweens.ScaleTo(ribbon.Transform, 1, 0.2):Ease(Engine.Ease.OutBack)
    Tweens.ScaleTo(ribbon.Transform, 0, 0.15):Delay(RIBBON):OnComplete(function() ribbon.Active = false end)
end

--- Shows at once how it ends.
function Battle:Skip()
    self.player:Stop() -- what has begun still happens
    self.player.hub.fxManager:Clear() -- who was frozen moves again
    self:SendWeaponsHome()
    self:ShowWeapons({}) -- all have been called by the end
    self.life = { [true] = 0, [false] = 0 }
    for id, fighter in pairs(self.fighters) do
        local role, isOut = self.player:GetRole(id, false), fighter.hp == 0
        if role and role:IsDead() ~= isOut then
            if isOut then
                role:SetState(War.Role.State.Dead)
            else
                role:Reset() -- he fell grey and faint
                role:NotifyRevive()
            end
            self:MarkFallen(id, isOut and not fighter.isGone)
        end
        self:Weigh(fighter.isOwn, fighter.hp)
    end
    self.player:SkipToPostlude()
end

function Battle:Back()
    if self.player then
        self:Pause()
    end
end

function Battle:Rest()
    if not self.parts.Cover.Object.Active then
        self:Pause()
    end
end

function Battle:Pause()
    self.isPaused = true
    self:SetPace()
    self.menu = Screens.open("menu", self)
end

function Battle:GoOn()
    self.isPaused = false
    self:SetPace()
end

function Battle:PlayAgain()
    if not self.parts.Cover.Object.Active then -- else it is only about to begin
        self.player:Replay()
    end
end

--- Others play on the same stage later.
function Battle:Clear()
    self:SendWeaponsHome()
    self.homes = {}
    if self.player.hub then
        self.player.hub.input:DeregisterOnClickHandler(self.hearTap)
    end
    self.player:ClearBattle()
end

function Battle:PlayNext()
    self.level, self.round = self.level + 1, 1
    self:Clear()
    self:Begin()
    self:Translate()
end

--- Back to the lobby.
function Battle:Leave()
    Engine.Time.Scale = 1
    forgetListeners()
    self:Clear()
    self.player.Object:Destroy()
    self.player = nil -- the listeners know this screen, and would keep the whole battle in memory
    AssetLoader.UnloadAssetBundle(STAGE)
    self:Close()
end

return Battle
