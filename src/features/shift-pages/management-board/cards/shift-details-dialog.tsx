import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { SiteMarker } from '@features/hauling/maps/site-marker';
import { useStartWindow } from '@features/shifts/editing/use-start-window';
import { DispatchInstructionsEditor } from '@features/shifts/inline-editors/dispatch-instructions-editor';
import { rigHomeAddress } from '@lib/hauling/rig-home-address';
import { groupToMap } from '@lib/lists/group-by';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { isWorthRescheduling } from '@records/shifts/is-worth-rescheduling';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { MapView } from '@ui/maps/map-view';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import { suits } from '../drops';
import type { Candidate, CandidatePlannedShift } from '../records/shift-candidates';
import { useShiftName } from './use-shift-name';

interface Props {
  shift: Candidate;
}

export const ShiftDetailsDialog = observer(function ShiftDetailsDialog({ shift }: Props) {
  const { closeDialog } = useBoard();
  const { time, name } = useShiftName(shift);
  const planned = shift.jobScheduleShift;
  const { isMemberOfBranch } = useService(SessionUser);
  const trailerClasses = useTrailerClasses(shift);

  return (
    <Dialog title={name} description={shift.job?.customer?.companyName} onClose={closeDialog}>
      <Card>
        <CardRow label="Start time">
          {planned?.isFlexible && shift.startAt ? (
            <StartEditor shift={shift} planned={planned} display={time} />
          ) : (
            time
          )}
        </CardRow>
        <CardRow label="Start at">{planned?.startSite?.name}</CardRow>
        <CardRow label="Trailer class">{trailerClasses}</CardRow>
        <CardRow label="Tractor">{shift.tractor?.number}</CardRow>
        {shift.job?.dispatchInstructions && (
          <CardRow label="Instructions for the job">
            <span className="whitespace-pre-line">{shift.job.dispatchInstructions}</span>
          </CardRow>
        )}
        <CardRow label="Instructions">
          {planned && isMemberOfBranch ? (
            <DispatchInstructionsEditor shift={planned} />
          ) : (
            planned?.dispatchInstructions && (
              <span className="whitespace-pre-line">{planned.dispatchInstructions}</span>
            )
          )}
        </CardRow>
        <ParkingMap shift={shift} />
      </Card>
    </Dialog>
  );
});

interface StartEditorProps extends Props {
  planned: CandidatePlannedShift;
  display: string;
}

/** Moves the start of a flexible shift, within the hours that were agreed for it. */
const StartEditor = observer(function StartEditor({ shift, planned, display }: StartEditorProps) {
  const { assignments } = useBoard();
  const { startAtMin, startAtMax } = planned;
  const timeZoneId = zoneOf(shift);
  const window = useStartWindow(planned, timeZoneId);

  return (
    <InlineEditor<Maybe<Date>>
      label="Start time"
      value={shift.startAt}
      display={display}
      rules={(startAt) =>
        validates.inline(
          () =>
            isWorthRescheduling({ startAt: null, startAtMin, startAtMax }, startAt) ||
            `Choose a start${window}.`,
        )
      }
      save={(startAt) => (startAt ? assignments.changeStartAt(shift, startAt) : undefined)}
    >
      {(field) => (
        <DateTimeInput
          {...field}
          timeZoneId={timeZoneId}
          near={shift.startAt}
          hint={window && `This shift may start${window}.`}
        />
      )}
    </InlineEditor>
  );
});

/** "Tandem, or Quad": the class that the lineup asks for, and its equivalents. Without a lineup, all classes of the plan. */
function useTrailerClasses(shift: Candidate): string {
  const asked = shift.lineupTrailerClassification;
  // If the equivalents cannot be loaded, the class that is asked for stands alone.
  const { value: accepted = [] } = useComputedTask(shift.id, () =>
    shift.calculateValidTrailerClassificationsTask.perform(),
  );
  const others = accepted.filter(({ id }) => id !== asked?.id).map(({ name }) => name);

  return joinPresent([asked?.name, joinPresent(others, ', ')], ', or ');
}

/** Shows where the trailers that suit a shift are parked, and the shift's start site. Each yard has one marker. */
const ParkingMap = observer(function ParkingMap({ shift }: Props) {
  const { fleet } = useBoard();
  const startSite = shift.jobScheduleShift?.startSite;

  const parked = (fleet.trailers.value ?? [])
    .filter((trailer) => suits(trailer, shift))
    .flatMap((trailer) => {
      const home = rigHomeAddress({ trailer, tractor: trailer.tractor });
      return home ? [{ ...home, number: trailer.number }] : [];
    });
  if (parked.length === 0) return null;

  const yards = groupToMap(parked, (each) => `${each.addressLatitude},${each.addressLongitude}`);
  const points = compact([startSite, ...parked].map(latLngOfSite));

  return (
    <MapView label="Where suitable trailers are parked" bounds={boundsOf(points, 0.01)} className="h-64">
      {startSite && <SiteMarker site={startSite} icon="job-site" isStartSite />}
      {[...yards].map(([key, trailers]) => (
        <SiteMarker
          key={key}
          icon="trailer"
          site={{ ...trailers[0], name: trailers.map(({ number }) => number).join(', ') }}
        />
      ))}
    </MapView>
  );
});
