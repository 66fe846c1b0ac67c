import { useService } from '@core/services/use-service';
import {
  MOVEMENT_SETTINGS,
  type MovementSetting,
  MovementSettings,
} from '@features/equipment/dispatching/movement-settings';
import { Btn } from '@ui/buttons/btn';
import { Switch } from '@ui/inputs/switch';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { observer } from 'mobx-react-lite';

const CHOICES: readonly { key: MovementSetting; label: string; isInverted?: true }[] = [
  ...Object.entries(MOVEMENT_SETTINGS).map(([key, look]) => ({ key: key as MovementSetting, ...look })),
  { key: 'isDraftAssigning', label: 'Assign as Drafts' },
];

export const CustomizeMenu = observer(function CustomizeMenu() {
  const settings = useService(MovementSettings);

  return (
    <PopoverPanel aria-label="Customize" trigger={<Btn icon="cog">Customize</Btn>}>
      <div className="grid grid-cols-1 gap-3">
        {CHOICES.map(({ key, label, isInverted = false }) => (
          <Switch
            key={key}
            label={label}
            value={settings.isOn(key) !== isInverted}
            onChange={(isShownOn) => settings.set(key, isShownOn !== isInverted)}
          />
        ))}
      </div>
    </PopoverPanel>
  );
});
