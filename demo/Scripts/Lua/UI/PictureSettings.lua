-- The part of the settings that says how fine the picture is, and how many frames a second it has at most.
PictureSettings = {}

-- A tab of the row stands for the choice of its name.
local function offer(this, row, kind, names, current, take)
  for _, name in ipairs(names) do
    local tab, choice = this.Owner.Transform:Find(row .. "/" .. name):GetComponent("Toggle"), kind[name]
    tab.IsOn = choice == current
    this:Keep(tab.OnValueChanged:Add(function(on)
      if on then take(choice) end
    end))
  end
end

function PictureSettings:Awake()
  local quality, limit = Types.QualityManager.Instance, Types.FrameLimitController.Instance
  offer(self.this, "Quality", Types.QualityLevel, {"Low", "Mid", "High"}, quality.CurQualityLevel,
        function(level) quality:UpdateQualitySetting(level) end)
  offer(self.this, "FrameLimit", Types.FrameLimitType, {"Limit30", "Limit60", "Limit120"}, limit.FrameLimitType,
        function(frames) limit:SetFrameLimitType(frames) end)
end
