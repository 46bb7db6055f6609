-- Keeps the effect that marks an area, for other scripts that ask for it.
local M, kept = {}, nil

function M.SetEffect(_, effect) kept = effect end
function M.GetEffect() return kept end
function M.GetEffectPosition(event) return Event.Read(event).effectPosition end

return M
