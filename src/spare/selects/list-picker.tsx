import { Icon } from '@ui/icons/icon';
import { FieldSet } from '@ui/inputs/field-set';
import type { FieldProps } from '@ui/inputs/input-props';
import { AnimatedMoves } from '@ui/motion/animated-moves';
import { readText, type TextOf } from '@ui/selects/option';
import { OptionList } from '@ui/selects/option-list';
import { recordOptions } from '@ui/selects/record-options';
import { observer } from 'mobx-react-lite';

interface Props<Item> extends FieldProps {
  availableItems: readonly Item[];
  chosenItems: readonly Item[];
  labelOf: TextOf<NoInfer<Item>>;
  onAddItem: (item: Item) => void;
  onRemoveItem: (item: Item) => void;
}

const PANEL = 'min-h-40 min-w-0 overflow-hidden rounded-control border border-line-strong bg-surface';

/** Shows two lists side by side. If the user picks an item, it moves to the other list. */
export const ListPicker = observer(function ListPicker<Item extends { id: string }>(props: Props<Item>) {
  const { availableItems, chosenItems, labelOf, onAddItem, onRemoveItem } = props;
  const records = availableItems.filter((item) => !chosenItems.includes(item));

  return (
    <FieldSet {...props} layoutClassName="grid items-stretch gap-3 sm:grid-cols-2">
      <div inert={props.isDisabled} className={`${PANEL} focus-within:border-accent-ink`}>
        <OptionList
          label="Available"
          isSearchable
          takesFocus={false}
          options={recordOptions({ records, labelOf })}
          isSelected={() => false}
          onPick={onAddItem}
        />
      </div>

      <div className={PANEL}>
        <div className="flex h-9 items-center border-b bg-sunken px-3 text-xs font-medium text-ink-muted box-content touch:h-11">
          {chosenItems.length} chosen
        </div>
        <div className="max-h-77 overflow-y-auto p-1">
          <AnimatedMoves>
            <ul aria-label="Chosen">
              {chosenItems.map((item) => (
                <li key={item.id}>
                  <button
                    type="button"
                    aria-label={`Remove ${readText(item, labelOf)}`}
                    className="flex h-8 w-full cursor-pointer items-center gap-2 rounded-control px-2 text-left focus-inset hover:bg-hover touch:h-11"
                    onClick={() => onRemoveItem(item)}
                  >
                    <span className="flex-1 truncate">{readText(item, labelOf)}</span>
                    <Icon name="times" size="sm" className="text-ink-subtle" />
                  </button>
                </li>
              ))}
            </ul>
          </AnimatedMoves>
        </div>
      </div>
    </FieldSet>
  );
});
