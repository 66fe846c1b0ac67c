import type { RecordOf } from '@core/store/record-types';
import { toggled } from '@lib/lists/membership';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { useState } from 'react';
import type { CodedWork } from './coded-work';

interface Props {
  title: string;
  work: readonly CodedWork[];
  /** The cost codes that the work is booked to, for their names. */
  costCodes: readonly RecordOf<'cost-code'>[];
  /** The selected keys of all groups, not only of this one. */
  selectedKeys: readonly string[];
  onSelectKeys: (keys: readonly string[]) => void;
}

/** Selects all work of one kind, such as all tickets, or single pieces of it. */
export function WorkGroup({ title, work, costCodes, selectedKeys, onSelectKeys }: Props) {
  const [isUnfolded, setIsUnfolded] = useState(false);

  const keys = work.map(({ key }) => key);
  const others = selectedKeys.filter((key) => !keys.includes(key));
  const count = selectedKeys.length - others.length;

  const codesOf = (ids: readonly string[]) =>
    costCodes.flatMap(({ id, code }) => (ids.includes(id) ? code : [])).join(', ');

  return (
    <fieldset aria-label={title} className="min-w-0 px-3 py-1.5">
      <div className="flex items-center justify-between gap-3">
        <Checkbox
          label={title}
          className="font-medium"
          value={count === keys.length}
          isIndeterminate={count > 0 && count < keys.length}
          onChange={(isOn) => onSelectKeys(isOn ? [...others, ...keys] : others)}
        />
        <Btn
          variant="ghost"
          size="sm"
          icon={isUnfolded ? 'chevron-down' : 'chevron-right'}
          aria-expanded={isUnfolded}
          onClick={() => setIsUnfolded(!isUnfolded)}
        >
          {`${count} of ${keys.length}`}
        </Btn>
      </div>

      {isUnfolded && (
        <div className="my-2 ml-6 grid grid-cols-[repeat(auto-fill,minmax(8rem,1fr))] gap-2">
          {work.map(({ key, label, costCodeIds }) => (
            <Checkbox
              key={key}
              label={label}
              hint={codesOf(costCodeIds)}
              value={selectedKeys.includes(key)}
              onChange={() => onSelectKeys(toggled(selectedKeys, key))}
            />
          ))}
        </div>
      )}
    </fieldset>
  );
}
