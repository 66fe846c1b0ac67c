import { useService } from '@core/services/use-service';
import { formatKey } from '@lib/labels/key-labels';
import { LocalSettings } from '@platform/storage/local-settings';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';

interface Props {
  settingsGroup: string;
  /**
   * `value` is the setting's key. Set `isCheckboxInverted` if the box is ticked while the setting is off, such as "Cancelled" for
   * `hideCancelled`.
   */
  settings: readonly { value: string; label?: string; isCheckboxInverted?: boolean }[];
}

/** Shows filters that the device remembers. They are not in the address. */
export const StatusFiltersSettings = observer(function StatusFiltersSettings(props: Props) {
  const { settingsGroup, settings } = props;
  const localSettings = useService(LocalSettings);

  return (
    <div className="flex flex-wrap gap-x-6 gap-y-2 rounded-control bg-sunken px-3 py-2">
      {settings.map(({ value: key, label, isCheckboxInverted = false }) => (
        <Switch
          key={key}
          label={label ?? formatKey(key)}
          value={localSettings.isOn(settingsGroup, key) !== isCheckboxInverted}
          onChange={() => localSettings.toggleSetting(settingsGroup, key)}
        />
      ))}
    </div>
  );
});
