import { sortByDescending } from '@lib/lists/sort-by';
import { compact, type Maybe } from '@lib/values/presence';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';
import type { Praise } from './praise-card';

interface Named {
  id: string;
  name: Maybe<string>;
}

const LEADERS = 5;

/** Ranks the people who were praised most and those who praised most, and the most frequent reasons. */
export const PraiseSummary = observer(function PraiseSummary({ praises }: { praises: readonly Praise[] }) {
  const tallies: [title: string, mentions: Named[]][] = [
    ['Most Praised', praises.flatMap(({ recipients }) => recipients)],
    ['Most Praise Given', compact(praises.map(({ givenBy }) => givenBy))],
    ['Culture Values', praises.flatMap(({ cultureValues }) => cultureValues)],
  ];

  return (
    <div className="grid grid-cols-1 items-start gap-4 md:grid-cols-3">
      {tallies.map(([title, mentions]) => {
        const countOf = (named: Named) => mentions.filter((each) => each === named).length;

        return (
          <Card key={title} title={title}>
            {sortByDescending([...new Set(mentions)], countOf)
              .slice(0, LEADERS)
              .map((named) => (
                <CardRow key={named.id} label={named.name ?? ''}>
                  {countOf(named)}
                </CardRow>
              ))}
          </Card>
        );
      })}
    </div>
  );
});
