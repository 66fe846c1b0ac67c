import { useService } from '@core/services/use-service';
import { LocalSettings } from '@platform/storage/local-settings';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Switch } from '@ui/inputs/switch';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { observer } from 'mobx-react-lite';
import { PREVENT_TRUCK_MOVES } from './can-trucks-be-moved';
import { ROW_SETTINGS, RowSettings } from './rows/row-settings';

export const ListSettings = observer(function ListSettings() {
  const settings = useService(RowSettings);
  const localSettings = useService(LocalSettings);
  const { isMemberOfBranch } = useService(SessionUser);

  return (
    <PopoverPanel
      aria-label="Display settings"
      placement="bottom end"
      className="grid gap-2.5"
      trigger={<Btn icon="sliders" aria-label="Display settings" />}
    >
      <p className="text-xs font-medium text-ink-subtle">Show on each plan</p>
      {ROW_SETTINGS.map((setting) => (
        <Switch
          key={setting}
          label={setting}
          value={settings.shows(setting)}
          onChange={() => settings.toggle(setting)}
        />
      ))}
      {isMemberOfBranch && (
        <Switch
          label="Truck moves"
          hint="Finds the best ones with the maps."
          value={!localSettings.isOn(null, PREVENT_TRUCK_MOVES)}
          onChange={() => localSettings.toggleSetting(null, PREVENT_TRUCK_MOVES)}
        />
      )}
    </PopoverPanel>
  );
});
