import { ReportCardTable } from '@features/reports/report-cards/report-card-table';
import { firstDayOf, lastDayOf, addToDay, type Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { toggled } from '@lib/lists/membership';
import { range } from '@lib/lists/range';
import { Switch } from '@ui/inputs/switch';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { type Graded, useComparison } from './use-comparison';

const KINDS = { date: 'By Date', driver: 'By Driver', month: 'By Month', score: 'By Score' };
type Kind = keyof typeof KINDS;

const HEADERS: Record<string, string> = {
  driver: 'Driver',
  trucker: 'Trucker',
  date: 'Date',
  month: 'Month',
};

interface Props extends Omit<Graded, 'level'> {
  today: Day;
  isOfTrucker: boolean;
  onOpenDriver: (id: string) => void;
}

/** Shows four more comparisons of the same shifts. Each is loaded when the user opens it. */
export const FurtherComparisons = observer(function FurtherComparisons(props: Props) {
  const { today, isOfTrucker, onOpenDriver, ...graded } = props;
  const [shown, setShown] = useState<readonly Kind[]>([]);
  const [year, setYear] = useState(today.slice(0, 4));
  const [month, setMonth] = useState(firstDayOf('month', today));

  const drivers = { onOpen: onOpenDriver, level: ['driver', 'trucker'] };
  const years = range(0, 4).map((back) => String(Number(today.slice(0, 4)) - back));
  const months = range(0, 11).map((back) => addToDay(firstDayOf('month', today), { months: -back }));

  const sections: Record<Kind, ReactNode> = {
    date: <Section {...graded} title={KINDS.date} level={['date']} />,
    driver: <Section {...graded} {...drivers} title={KINDS.driver} />,
    month: (
      <Section
        {...graded}
        title={KINDS.month}
        level={['month']}
        startOn={`${year}-01-01`}
        endOn={`${year}-12-31`}
        actions={
          <Select
            label="Year"
            isLabelHidden
            size="sm"
            value={year}
            onChange={setYear}
            options={years.map((value) => ({ value, label: value }))}
          />
        }
      />
    ),
    score: (
      <Section
        {...graded}
        {...drivers}
        title={KINDS.score}
        level={isOfTrucker ? ['driver'] : drivers.level}
        startOn={month}
        endOn={lastDayOf('month', month)}
        sortBy="Score"
        actions={
          <Select
            label="Month"
            isLabelHidden
            size="sm"
            value={month}
            onChange={setMonth}
            options={months.map((value) => ({ value, label: formatDay(value, 'MMMM YYYY') }))}
          />
        }
      />
    ),
  };

  const kinds = Object.keys(KINDS) as Kind[];

  return (
    <>
      <section aria-label="Further comparisons" className="flex flex-wrap gap-x-5 gap-y-2">
        {kinds.map((kind) => (
          <Switch
            key={kind}
            label={KINDS[kind]}
            value={shown.includes(kind)}
            onChange={() => setShown(toggled(shown, kind))}
          />
        ))}
      </section>
      {kinds
        .filter((kind) => shown.includes(kind))
        .map((kind) => (
          <div key={kind}>{sections[kind]}</div>
        ))}
    </>
  );
});

interface SectionProps extends Graded {
  title: string;
  onOpen?: (id: string) => void;
  sortBy?: string;
  actions?: ReactNode;
}

const Section = observer(function Section({ title, onOpen, sortBy, actions, ...graded }: SectionProps) {
  const comparison = useComparison(graded);

  return (
    <Loaded from={comparison}>
      {(shown) => (
        <ReportCardTable
          {...{ title, onOpen, sortBy, actions }}
          header={shown.level.map((level) => HEADERS[level] ?? level)}
          comparison={shown}
        />
      )}
    </Loaded>
  );
});
