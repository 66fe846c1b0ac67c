import { formatPercentage } from '@lib/numbers/format-number';
import { Btn } from '@ui/buttons/btn';
import { FieldSet } from '@ui/inputs/field-set';
import type { PercentageGroup } from './revenue-item-form';

interface Props {
  label: string;
  groups: readonly PercentageGroup[];
  onChoose: (share: number) => void;
}

/** Offers the shares of the bid that a plan has of its other items, because most items of a phase advance at the same pace. */
export function PercentageGroups({ label, groups, onChoose }: Props) {
  if (groups.length === 0) return null;

  return (
    <FieldSet label={label}>
      <div className="flex flex-wrap gap-2">
        {groups.map(({ share, labels }) => (
          <Btn key={share} size="sm" onClick={() => onChoose(share)}>
            {`${formatPercentage(share)} · ${labels.join(', ')}`}
          </Btn>
        ))}
      </div>
    </FieldSet>
  );
}
