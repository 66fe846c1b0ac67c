import { useService } from '@core/services/use-service';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { PlantViewSettings } from './plant-view-settings';

const SPANS = [15, 30, 60, 120];
const BUFFERS = [0, 15, 30, 60, 90, 120];

const CHOICES = [
  {
    name: 'truckFrequencyThreshold',
    label: 'Warn if a truck comes every',
    minutes: [2, 3, 4, 5, 6, 8, 10, 15],
  },
  { name: 'truckFrequencyTimeWindow', label: 'Look at trucks by spans of', minutes: SPANS },
  { name: 'siloPressureTimeWindow', label: 'Look at silos by spans of', minutes: SPANS },
  { name: 'siloPressurePreBufferMinutes', label: 'In a silo before the first load', minutes: BUFFERS },
  { name: 'siloPressurePostBufferMinutes', label: 'In a silo after the last load', minutes: BUFFERS },
] as const;

/** Lets the user choose how the load-out charts calculate how busy a plant is. */
export const ChartSettings = observer(function ChartSettings() {
  const settings = useService(PlantViewSettings);

  return (
    <PopoverPanel
      aria-label="Chart settings"
      trigger={<Btn size="sm" variant="ghost" icon="sliders" aria-label="Chart settings" />}
      className="grid w-72 gap-3"
    >
      {CHOICES.map(({ name, label, minutes }) => (
        <Select<number>
          key={name}
          label={label}
          options={minutes.map((value) => ({ value, label: countOf(value, 'minute') }))}
          value={settings[name]}
          onChange={(value) => (settings[name] = value)}
        />
      ))}
    </PopoverPanel>
  );
});
