import { groupToMap } from '@lib/lists/group-by';
import { Btn } from '@ui/buttons/btn';
import { Switch } from '@ui/inputs/switch';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import type { Layer, LayerKey } from './layers';

interface Props {
  layers: readonly Layer[];
  isOn: (key: LayerKey) => boolean;
  onToggle: (key: LayerKey) => void;
}

/** Switches that show or hide the parts of a day's chart. */
export function LayerSwitches({ layers, isOn, onToggle }: Props) {
  return (
    <PopoverPanel
      aria-label="Shown in the chart"
      placement="bottom end"
      trigger={
        <Btn size="xs" variant="ghost" icon="sliders">
          Show
        </Btn>
      }
    >
      <div className="flex flex-col gap-3">
        {[...groupToMap(layers, ({ group }) => group ?? '')].map(([group, entries]) => (
          <fieldset key={group} className="flex flex-col gap-2">
            {group && <legend className="mb-1 text-xs text-ink-subtle">{group}</legend>}
            {entries.map(({ key, title }) => (
              <Switch key={key} label={title} value={isOn(key)} onChange={() => onToggle(key)} />
            ))}
          </fieldset>
        ))}
      </div>
    </PopoverPanel>
  );
}
