import { signColor } from '@lib/colors/status-colors';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { allVarianceItems, keyDrivers } from './key-drivers';
import { type PhaseVariance, profitChange, type VarianceItem } from './phase-variances';
import { totalImpactOf } from './variance-line';

interface Props {
  phases: readonly PhaseVariance[];
  /** The names of the compared sets. */
  names: readonly string[];
  shown: readonly number[];
}

function Dollars({ amount }: { amount: number }) {
  return (
    <span data-tone={signColor(amount)} className="font-medium text-tone-ink tabular-nums">
      {formatNumber(amount, { format: '$0,0' })}
    </span>
  );
}

const impactOf = ({ variances }: VarianceItem, index: number) =>
  sumBy(variances, (variance) => totalImpactOf(variance, index));

/** Shows how much each compared set changes the profit, and the items that cause most of it. */
export function KeyDrivers({ phases, names, shown }: Props) {
  const items = allVarianceItems(phases);

  return (
    <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
      {shown.map((index) => {
        const drivers = keyDrivers(items, index).filter((item) => impactOf(item, index) !== 0);

        return (
          <Card
            key={index}
            title={joinPresent(['Key Drivers:', names[index]])}
            subtitle="Change in profit"
            actions={<Dollars amount={profitChange(phases, index)} />}
          >
            <List aria-label={joinPresent(['Key drivers of', names[index]])} size="sm">
              {drivers.length === 0 && <ListItem title="No differences" />}
              {drivers.map((item, place) => (
                <ListItem
                  // The name is no key, because phases and resources can have the same name.
                  key={place}
                  title={item.name}
                  subtitle={item.context}
                  leading={<Badge>{'costItems' in item ? 'C' : 'R'}</Badge>}
                  aside={<Dollars amount={impactOf(item, index)} />}
                />
              ))}
            </List>
          </Card>
        );
      })}
    </div>
  );
}
