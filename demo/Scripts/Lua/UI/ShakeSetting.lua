-- How hard hits shake the battle's camera: a row of the camera's page with a slider.
local Prefs, Key = Types.PlayerPrefsMgr, "CameraShakeValue"
local Usual, Most = 0.3, 0.6  -- as they are stored, a tenth of the setting

ShakeSetting = {}

function ShakeSetting:Awake()
  local row = self.this.Owner.Transform
  local slider, reset = row:Find("Slider"):GetComponent("Slider"), row.Parent:Find("reset"):GetComponent("Button")
  slider.Value = (tonumber(Prefs.GetString(Key)) or Usual) / Most
  self.this:Keep(slider.OnValueChanged:Add(function(position)
    Prefs.SetString(Key, tostring(position * Most))
    Types.EventManager.QueueEvent(Types.UpdateCameraShakeEvent(position * Most * 10))
  end))
  self.this:Keep(reset.OnClick:Add(function() slider.Value = Usual / Most end))
end
