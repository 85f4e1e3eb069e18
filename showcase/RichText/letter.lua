-- Shows a letter that somebody wrote in HTML, and one with a mistake.
local Letter = {}

function Letter:New() return setmetatable({}, { __index = self }) end

function Letter:Awake(arguments) self.object = arguments[0] end

function Letter:Start()
    local text = self.object:GetChild("Letter/Text"):Get(Client.Engine.Text)
    local converter = Client.War.Script.HtmlToRtf.Instance
    text.Content = converter:to_richtext(
        [[<p><b>Dear&nbsp;player,</b></p><!-- a comment --><p>the&nbsp;<font color="#C4284A" size="5">summer&nbsp;sale</font>&nbsp;begins:<br/>]]
        .. [[<span style="color:rgb(44, 153, 72);font-size:large">50&nbsp;%&nbsp;off</span>&nbsp;for&nbsp;<i>all</i>&nbsp;boats.</p>]])

    local ok, message = pcall(function() return converter:to_richtext("<b>No end") end)
    self.object:GetChild("Letter/Mistake"):Get(Client.Engine.Text).Content = tostring(message):match("input[^\n]*")
end

return Letter
