import { sortByDescending } from '@lib/lists/sort-by';
import { List } from '@ui/lists/list';
import { ListSection } from '@ui/lists/list-section';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { type SiteShift, SiteShiftItem, type SiteShiftProps } from './site-shift-item';

interface Props extends Omit<SiteShiftProps, 'shift'> {
  shifts: readonly SiteShift[];
}

/** Lists trucks by the place where they start. Trucks that have checked in come first, the latest of them at the top. */
export const JobShifts = observer(function JobShifts({ shifts, ...look }: Props) {
  if (shifts.length === 0) return <EmptyState isCompact title="No trucks" />;

  const startsAtPlant = ({ startSite }: SiteShift) =>
    startSite?.isA('material-site-monitoring.material-site');
  const groups = [
    { title: 'Starting at a plant', members: shifts.filter(startsAtPlant) },
    { title: 'Starting at the job', members: shifts.filter((shift) => !startsAtPlant(shift)) },
  ].filter(({ members }) => members.length > 0);

  return (
    <List aria-label="Trucks" size="sm">
      {groups.map(({ title, members }) => {
        const checkedIn = sortByDescending(
          members.filter((shift) => shift.readyToWork),
          'checkedInAt',
        );
        const expected = members.filter((shift) => !shift.readyToWork);

        const rows = [...checkedIn, ...expected].map((shift) => (
          <SiteShiftItem key={shift.id} shift={shift} {...look} />
        ));

        return groups.length > 1 ? (
          <ListSection
            key={title}
            title={title}
            summary={`${checkedIn.length} of ${members.length} checked in`}
          >
            {rows}
          </ListSection>
        ) : (
          rows
        );
      })}
    </List>
  );
});
