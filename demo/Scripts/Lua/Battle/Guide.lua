-- Answers the tutorial's guide of the power ring: the game stands still until a click ends the tip.
local PowerRing = 204

Guide = {}

function Guide:Awake()
  self.this:Listen("CheckUIGuideById", function(event)
    if event.guideId ~= PowerRing then return end
    local tip = Types.BattleUtils.UIBattleCtrl.Transform:Find("Root/powerRingGuide")
    Types.ExtensionMethods.OpenObjClickedClose(tip.Owner, nil, function()
      Types.GameHelper.SendGuidePass(PowerRing)
      Types.EventManager.QueueEvent(Types.EndUIGuide(PowerRing))
    end)
  end)
end
