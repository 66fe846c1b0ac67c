import type { WritableValues } from '@core/reactive/assign';
import { isFree } from '@features/shifts/assigning/engagements';
import { sortBy } from '@lib/lists/sort-by';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { SearchInput } from '@ui/inputs/search-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { useBoard } from '../board-context';
import { ShiftDetailsDialog } from '../cards/shift-details-dialog';
import { useShiftName } from '../cards/use-shift-name';
import { suits } from '../drops';
import type { Candidate } from '../records/shift-candidates';
import { noDriversFound, noneFound, noTrailersFound } from './none-found';
import { Availability, DriverFacts, ReleaseFacts, TrailerFacts } from './resource-facts';
import { findDrivers, findReleases, findTrailers } from './searches';
import { WorkingShiftDialog } from './working-shift-dialog';

// These dialogs do everything that dragging does, for phones and for users who prefer a list.

interface Props {
  shift: Candidate;
}

interface ChoicesProps extends Props {
  search: string;
  onPick: (values: WritableValues<Candidate>) => void;
}

export const BoardDialogs = observer(function BoardDialogs() {
  const { dialog, quickAssign, assignments, closeDialog } = useBoard();
  if (quickAssign.selectedRow) return <QuickAssignDialog shift={quickAssign.selectedRow} />;
  if (!dialog) return null;

  const { kind, shift } = dialog;
  if (kind === 'details') return <ShiftDetailsDialog shift={shift} />;
  if (kind === 'tractor' || kind === 'driver day') return <WorkingShiftDialog kind={kind} shift={shift} />;

  function onPick(values: WritableValues<Candidate>) {
    assignments.saveTask.start(shift, values);
    closeDialog();
  }

  const { title, Choices } = KINDS[kind];
  const removable = kind === 'release' ? undefined : assignments.removable(shift, kind);

  return (
    <ChoiceDialog
      title={title}
      shift={shift}
      onClose={closeDialog}
      actions={
        removable && (
          <Btn
            onClick={() => {
              assignments.removeTask.start(shift, removable);
              closeDialog();
            }}
          >
            Remove {removable.isDraft && 'drafted '}
            {kind}
          </Btn>
        )
      }
    >
      {(search) => <Choices {...{ shift, search, onPick }} />}
    </ChoiceDialog>
  );
});

const QuickAssignDialog = observer(function QuickAssignDialog({ shift }: Props) {
  const { quickAssign } = useBoard();

  return (
    <ChoiceDialog
      title={`Quick Assign: ${quickAssign.selectedRowIndex + 1} of ${quickAssign.rowsToAssign.length}`}
      shift={shift}
      onClose={quickAssign.end}
      actions={<Btn onClick={quickAssign.incrementRow}>Skip</Btn>}
    >
      {(search) => <DriverChoices {...{ shift, search }} onPick={quickAssign.assign} />}
    </ChoiceDialog>
  );
});

interface DialogProps extends Props {
  title: string;
  actions: ReactNode;
  onClose: () => void;
  children: (search: string) => ReactNode;
}

const ChoiceDialog = observer(function ChoiceDialog({ shift, children, ...dialog }: DialogProps) {
  const { name } = useShiftName(shift);
  const [typed, setTyped] = useState({ shift, text: '' });
  const search = typed.shift === shift ? typed.text : '';

  return (
    <Dialog {...dialog} description={name}>
      <div className="grid grid-cols-1 gap-3">
        <SearchInput value={search} debounce={0} onSearch={(text) => setTyped({ shift, text })} />
        {children(search)}
      </div>
    </Dialog>
  );
});

/** Lists the free drivers who have not refused the shift first, and among them those who know the job. */
const DriverChoices = observer(function DriverChoices({ shift, search, onPick }: ChoicesProps) {
  const { fleet, drops, assignments, quickAssign } = useBoard();

  const drivers = sortBy(
    findDrivers(fleet, search),
    ({ id }) => Number(shift.isRefusedBy(id) || !isFree(fleet.engagementsOf('user', id, shift))),
    ({ id }) => Number(!quickAssign.hasDrivenOnJob(id, shift)),
  );

  return (
    <LoadedList from={fleet.drivers} items={drivers} empty={noDriversFound(search)}>
      {(driver) => {
        const trailer = !shift.hasTrailer && drops.usualTrailerFor(driver, shift);
        const values = assignments.driver(driver.id);

        return (
          <ListItem
            title={driver.name}
            subtitle={<DriverFacts driver={driver} />}
            isSelected={driver.id === shift.sellerOperationsContactId}
            onClick={() => onPick(values)}
            aside={
              <>
                {shift.isRefusedBy(driver.id) && <Badge tone="red">Refused this shift</Badge>}
                {quickAssign.hasDrivenOnJob(driver.id, shift) && <Badge tone="green">Knows the job</Badge>}
                <Availability kind="user" id={driver.id} shift={shift} />
              </>
            }
            actions={
              trailer && (
                <Btn
                  size="sm"
                  icon="trailer"
                  className="max-w-32"
                  onClick={() => onPick({ ...values, ...assignments.trailer(trailer.id) })}
                >
                  <span className="truncate">With {trailer.number}</span>
                </Btn>
              )
            }
          />
        );
      }}
    </LoadedList>
  );
});

const TrailerChoices = observer(function TrailerChoices({ shift, search, onPick }: ChoicesProps) {
  const { fleet, assignments } = useBoard();
  const trailers = sortBy(
    findTrailers(fleet, search),
    (trailer) => Number(!suits(trailer, shift)),
    ({ id }) => Number(!isFree(fleet.engagementsOf('trailer', id, shift))),
  );

  return (
    <LoadedList from={fleet.trailers} items={trailers} empty={noTrailersFound(search)}>
      {(trailer) => {
        const driver =
          !shift.hasDriver && fleet.usualDrivers(trailer).find(({ id }) => !fleet.isAway('user', id, shift));

        return (
          <ListItem
            title={trailer.number}
            subtitle={<TrailerFacts trailer={trailer} />}
            isSelected={trailer.id === shift.trailerId}
            onClick={() => onPick(assignments.trailer(trailer.id))}
            aside={
              <>
                {!suits(trailer, shift) && <Badge tone="yellow">Other class</Badge>}
                <Availability kind="trailer" id={trailer.id} shift={shift} />
              </>
            }
            actions={
              driver && (
                // A driver and a trailer that are chosen together are assigned themselves, never as drafts.
                <Btn
                  size="sm"
                  className="max-w-32"
                  onClick={() => onPick({ trailerId: trailer.id, sellerOperationsContactId: driver.id })}
                >
                  <span className="truncate">With {driver.name}</span>
                </Btn>
              )
            }
          />
        );
      }}
    </LoadedList>
  );
});

const ReleaseChoices = observer(function ReleaseChoices({ shift, search }: ChoicesProps) {
  const { fleet, assignments, closeDialog } = useBoard();

  return (
    <LoadedList from={fleet.releases} items={findReleases(fleet, search)} empty={noneFound('free releases')}>
      {(release) => (
        <ListItem
          title={release.token}
          subtitle={<ReleaseFacts release={release} />}
          onClick={() => {
            assignments.attachReleaseTask.start(shift, release.id);
            closeDialog();
          }}
        />
      )}
    </LoadedList>
  );
});

const KINDS = {
  driver: { title: 'Choose Driver', Choices: DriverChoices },
  trailer: { title: 'Choose Trailer', Choices: TrailerChoices },
  release: { title: 'Attach Release', Choices: ReleaseChoices },
} as const;
