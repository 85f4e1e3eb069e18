-- Hands a battle to the player, step by step, as a server's report would. The report is a table of gamescp: a row with a skill
-- begins it, the rows below tell what each of its hits does.
local Battles = require "battles"
local Language = require "language"
local Tables = require "tables"
local List, UInt = Client.System.Collections.Generic.List, Client.System.UInt32

local Report = { FIRST_WEAPON = 13, LAST_BLOW = 0 } -- all other changes that the screen hears of are the places of skills in their table
local BUFFS, STAYS = "battle/art/buffs/%s.template", "battle/art/buffs/%s-stays.template"
local STAYING = { burn = true, dizzy = true, heal = true, ice = true, mute = true, shield = true, speed = true, venom = true } -- those with a lasting effect
local SCENES = { cartoon = true, dialog = true, narration = true }
local BIG = { leap = true, beam = true, area = true, turn = true }
local SKILLS, REACTIONS, ACTORS = "battle/skills/%s.timeline", "battle/skills/reactions/%s.timeline", "battle/art/actors/%s.template"
local STREAK = "battle/art/effects/streak.template"
local FULL_POWER = 100
local INWARDS = 26 -- so far, large numbers of the outer columns move to the middle, where nothing cuts them off
local LATER = 0.25 -- so much after a number, a buff tells its name
local STARS = { wood = 1, silver = 2, gold = 3, star = 4 }
local GROUNDS = { first = "playroom", full = "bed", boss = "attic", hamper = "playroom" }
local BOSSES = { boss = 1, hamper = 2 } -- the numbers of those who have a stage of their own

--- Whether a battle is fought against a single large foe.
function Report.isBoss(level) return BOSSES[Battles.names[level]] ~= nil end

--- Whether the stage gets dark around those who take part.
function Report.isBig(skill) return BIG[skill.kind] end

local function findHero(name)
    for _, hero in ipairs(Tables.get("heroes")) do
        if hero.hero == name then
            return hero
        end
    end
end

--- A fighter's name in the player's language.
function Report.nameOf(hero) return findHero(hero)[Language.current()] end

local function ids(set)
    local list = List(UInt)()
    for _, id in ipairs(set) do
        list:Add(id)
    end
    return list
end

local function add(set, id)
    for _, known in ipairs(set) do
        if known == id then
            return
        end
    end
    set[#set + 1] = id
end

--- What a fighter says: the texts of words.csv for an occasion.
local function wordsOf(occasion, hero)
    for _, line in ipairs(Tables.get("words")) do
        if line.text == occasion and line.hero == hero then
            return line[Language.current()]
        end
    end
end

--- What a fighter says who would like to be tapped.
function Report.hint() return wordsOf("hint", "") end

--- Whom each hit of the skill in a row meets, everybody who takes part, and whom several hits hurt.
local function findTargets(rows, place)
    local hits, all, hurt = {}, { rows[place].who }, {}
    for next = place + 1, #rows do
        local row = rows[next]
        if row.who ~= 0 or row.to == 0 then
            break
        end
        if row.to < Report.FIRST_WEAPON then
            while #hits <= row.hit do
                hits[#hits + 1] = {}
            end
            add(hits[row.hit + 1], row.to)
            add(all, row.to)
            hurt[row.to] = (hurt[row.to] or 0) + (row.hp < 0 and 1 or 0)
        end
    end
    return hits, all, hurt
end

--- What a tap on each fighter tells, in the player's language.
function Report.introduce(player, fighters)
    local language, names = Language.current(), {}
    for _, skill in ipairs(Tables.get("skills")) do
        names[skill.skill] = skill[language]
    end
    for id, fighter in pairs(fighters) do
        local hero = findHero(fighter.hero)
        local first, second, big = names[fighter.hero .. "-1"], names[fighter.hero .. "-2"], names[fighter.hero .. "-3"]
        local small = second and first .. " · " .. second or first
        player:SetActorBubbleData(id, hero[language], STARS[hero.frame], small, big or wordsOf("comes", fighter.hero), fighter.isOwn and 1 or 2, wordsOf("words", fighter.hero))
    end
end

--- Puts what the steps of a battle say into the player's language.
function Report.translate(lines)
    for _, line in ipairs(lines) do
        line.step.text = wordsOf(line.occasion, line.about) .. line.rest
    end
end

local Feed = {}
Feed.__index = Feed

--- Everybody on his place. fighters gets what scripts want to know of them later.
function Feed:Register()
    for _, fighter in ipairs(Tables.get("battle-" .. self.name .. "-fighters")) do
        local id = fighter.id
        self.player:RegisterActor(id, fighter.place, ACTORS:format(fighter.hero))
        local ranges = fighter.ranges and fighter.ranges.count or 0
        self.player:SetActorHudData(id, fighter.hp, fighter.mp, fighter.hp, FULL_POWER, fighter.level, "", false, fighter.layers, ranges > 0)
        for range = 0, ranges - 1 do
            self.player:SetActorBossHpData(id, range > 0 and fighter.ranges.data[range - 1] or 0, fighter.ranges.data[range])
        end
        self.fighters[id] = { id = id, hero = fighter.hero, isOwn = fighter.place < 6, isBoss = fighter.layers > 1, full = fighter.hp, hp = fighter.hp, side = 1 - fighter.place % 3 }
    end
    Report.introduce(self.player, self.fighters)
    for id = Report.FIRST_WEAPON, Report.FIRST_WEAPON + 1 do
        if self:IsCalled(id) then
            self.player:RegisterSummoned(id, false, true)
        else
            self.player:RegisterWeapon(id)
        end
    end
end

--- Whether somebody comes only in the course of the battle.
function Feed:IsCalled(id)
    for _, row in ipairs(self.rows) do
        if row.to == id and row.also == "called" then
            return true
        end
    end
    return false
end

function Feed:BeginSkill(place)
    local row = self.rows[place]
    local skill = Tables.get("skills")[self.places[row.skill]]
    local hits, all, hurt = findTargets(self.rows, place)
    self.skill, self.reacted, self.sums = skill, {}, {}
    if hits[1] then
        self.player:BeginSkill(row.who, ids(hits[1]), SKILLS:format(row.skill), place)
    else
        self.player:BeginSkill(row.who, SKILLS:format(row.skill), place)
    end
    for hit = 2, #hits do
        self.player:AppendSegmentTarget(ids(hits[hit]))
    end
    for id, count in pairs(hurt) do
        if count > 1 then
            self.sums[id] = { text = self.player:AppendMultiSegmentFloatText(), hp = 0 }
        end
    end
    if Report.isBig(skill) then
        self.player:AppendDimEffect(row.who, all, Client.War.Battle.EpisodeDim.Operation.Light, 0)
        self:Announce(row.who, self.places[row.skill])
    end
end

--- Tells the screen when the skill begins, each time that it plays.
function Feed:Announce(caster, skill)
    local note = Client.War.Battle.EpisodeRoleProp()
    note.player, note.casterID, note.propId = self.player, caster, skill
    self.player.CurrentAction:AppendViceEpisode(note)
end

--- How somebody takes a hit, once for each.
function Feed:React(row, words)
    local key = row.hit .. "#" .. row.to
    if self.reacted[key] or not self.skill and not words.out and not words.gone then
        return
    end
    self.reacted[key] = true
    local isBoss = self.fighters[row.to].isBoss
    local name = isBoss and (words.out and "boss_die_" or "boss_hit") or words.out and "card_die_" or words.gone and "gone_die_" or words.back and "card_back" or words.hard and self.skill.reaction == "card_hit" and "hard_hit" or self.skill.reaction
    local reaction = self.player:AppendAction(row.to, REACTIONS:format(name), row.hit)
    if words.out then
        reaction:SetSkillProperty("die", 1)
    end
    if words.out or words.gone then
        self.fighters[row.to].hp, self.fighters[row.to].isGone = 0, words.gone
    end
end

--- Hits on the same fighter share one number, which grows.
function Feed:ShowNumber(row, isHard)
    local style = row.hp > 0 and "heal" or isHard and "hard" or "damage"
    local delay, sum = self.skill and self.skill.delay or 0, self.sums[row.to]
    local aside = (isHard or sum) and INWARDS * self.fighters[row.to].side or 0
    if sum and row.hp < 0 then
        sum.hp = sum.hp + row.hp
        self.player:AppendMultiSegmentFloatTextInfo(row.to, style, string.format("%+d", sum.hp), delay, aside, 0, sum.text, row.hit, "grow")
    else
        self.player:AppendFloatText(row.to, style, string.format("%+d", row.hp), delay, aside, 0, row.hit, nil)
    end
end

--- Who beats a second foe, and each after that, gets a crown for a moment. The last blow of all is told to the screen.
function Feed:CountWin(row)
    if self:IsBeaten(false) then
        self.player:AppendRolePropChange(row.to, row.hit, Report.LAST_BLOW, 0, 0, 0)
    end
    self.wins[self.caster] = (self.wins[self.caster] or 0) + 1
    if self.caster ~= 0 and self.wins[self.caster] > 1 then
        self.player:AppendWinningStreak(self.caster, row.to, STREAK, 0.6, 0, 0, row.hit)
    end
end

--- Has a step show words of words.csv, which change with the language.
function Feed:Say(step, row, occasion, about, rest)
    step.player, step.caster = self.player, row.to
    self.player.CurrentAction:AppendSubEpisode(step, row.hit)
    self.lines[#self.lines + 1] = { step = step, occasion = occasion, about = about, rest = rest }
end

--- A buff comes with an effect, and some stay to be seen.
function Feed:ChangeBuff(row)
    local sign, name = row.buff:match("^([+-])(.+)$")
    if not self.buffs[name] then
        self.buffs[#self.buffs + 1] = name
        self.buffs[name] = #self.buffs
    end
    local buff = self.buffs[name]
    if sign == "-" then
        self.player:AppendRemoveBuff(row.to, buff, row.hit)
        self.player:AppendRemoveSustainedBuffFx(row.to, buff, 1, row.hit)
        return
    end
    self.player:AppendAddBuff(row.to, buff, name, row.hit)
    self.player:AppendUniqueBuffFx(row.to, BUFFS:format(name), row.hit)
    local text = Client.War.Battle.EpisodeFloatText()
    text.style, text.delay = "buff", LATER
    self:Say(text, row, "buff", name, "#" .. name)
    if STAYING[name] then
        self.player:AppendAddSustainedBuffFx(row.to, buff, 1, STAYS:format(name), row.hit)
    end
end

function Feed:Change(row)
    local words = {}
    for word in row.also:gmatch("%S+") do
        words[word] = true
    end
    if words.power then
        self.power[row.to] = (self.power[row.to] or 0) + tonumber(row.also:match("%d+"))
        self.player:WeaponPowerChange(row.to, self.caster, self.power[row.to], 0)
        return
    end
    if row.buff ~= "" then
        self:ChangeBuff(row)
        return
    end
    if words.called then
        self.absent[row.to] = true
    end
    if row.to >= Report.FIRST_WEAPON then
        return -- the skill's timeline tells when it comes
    end
    if words.called or words.back then
        self.player:AppendReviveEpisode(self.caster, { row.to }, row.hit)
        self.fighters[row.to].hp = self.fighters[row.to].full
    end

    if row.hp ~= 0 or row.mp ~= 0 or row.sp ~= 0 then
        self.player:AppendHud(row.to, row.hp, row.mp, row.sp, row.hit, self.caster, 0)
    end
    if row.hp ~= 0 then
        self:ShowNumber(row, words.hard)
        self.player:AppendCountDamage(row.to, self.caster, row.hp, row.hit)
        local fighter = self.fighters[row.to]
        fighter.hp = math.max(0, math.min(fighter.full, fighter.hp + row.hp))
    end
    if row.hp ~= 0 or words.called or words.gone then
        self:React(row, words)
    end
    if words.out then
        self:CountWin(row)
    end
    local occasion, hero = words.out and "out" or words.back and "back", self.fighters[row.to].hero
    if occasion and wordsOf(occasion, hero) then
        self:Say(Client.War.Battle.EpisodeTalkingBubble(), row, occasion, hero, "")
    end
end

--- What stands between two steps: scenes, and waiting for a tap.
function Feed:Pause(row)
    local kind, path = row.also:match("^(%a+) (battle/%S+)$")
    if kind == "prelude" then
        self.player:SetupPrelude(path .. ".timeline")
    elseif kind == "suspend" then
        self.player:SetupSuspend(row.who, path .. ".template")
    elseif kind == "dig" then
        self.player:SetupSuspendNew(row.who, path .. ".template", self.isBuried)
    elseif SCENES[kind] and row.round == 0 then
        self.player:SetupPreludeCutscene(path .. ".template")
    elseif SCENES[kind] then
        self.player:SetupCutscene(path .. ".template")
    end
end

function Feed:Read(place)
    local row = self.rows[place]
    if row.also == "round" then
        self.player:RoundStart(row.round, place)
        self.skill, self.caster, self.reacted, self.sums = nil, 0, {}, {}
    elseif row.also == "end" then
        self.player:RoundEnd(place)
        self.skill, self.caster, self.reacted, self.sums = nil, 0, {}, {}
    elseif row.who ~= 0 and row.skill ~= "" then
        self.caster = row.who
        self:BeginSkill(place)
        if row.mp ~= 0 then
            self.player:AppendHud(row.who, 0, row.mp, 0, 0, row.who, 0)
        end
    elseif row.to ~= 0 then
        self:Change(row)
    else
        self:Pause(row)
    end
end

function Feed:IsBeaten(isOwn)
    for _, fighter in pairs(self.fighters) do
        if fighter.isOwn == isOwn and fighter.hp > 0 then
            return false
        end
    end
    return true
end

--- Who still stands celebrates; and bars show their last values, whatever has been skipped.
function Feed:End()
    local won = self:IsBeaten(false)
    self.player:SetupPostlude("battle/postlude-" .. (won and "won" or "lost") .. ".timeline")
    for id, fighter in pairs(self.fighters) do
        self.player:AppendModifyHp(id, fighter.hp, 0)
        if fighter.hp > 0 then
            self.player:AppendAction(id, REACTIONS:format(fighter.isOwn and "card_win" or "card_laugh"), 0)
        end
    end
    self.player:EndSkill()
    return won
end

--- Feeds the battle of a level. Returns its fighters by their numbers, whether it is won, who comes only when he is called, and
--- what is said, for Report.translate.
--- isBuried tells whether somebody still has to be dug out.
function Report.feed(player, level, isBuried)
    local name = Battles.names[level]
    local feed = setmetatable({ player = player, isBuried = isBuried, name = name, fighters = {}, places = {}, buffs = {}, power = {}, wins = {}, absent = {}, lines = {}, rows = Tables.get("battle-" .. name) }, Feed)
    for place, skill in ipairs(Tables.get("skills")) do
        feed.places[skill.skill] = place
    end

    player:BattleBegin(BOSSES[name] or 0, level)
    player:SetBackground("battle/stage/" .. GROUNDS[name] .. ".template")
    player:InitializeRandom(#feed.rows)
    feed:Register()
    if feed.rows[1].also == "round" then -- the others tell how they begin
        player:SetupPrelude("battle/prelude.timeline")
    end
    for place = 1, #feed.rows do
        feed:Read(place)
    end
    Report.translate(feed.lines)
    return feed.fighters, feed:End(), feed.absent, feed.lines
end

return Report
