import { derived } from '@core/reactive/derived';
import { LoadCount } from '@features/shift-pages/boards/load-count';
import { RefusalStatus } from '@features/shifts/driver-answers/answer-statuses';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { awayDuring } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { DropTarget } from '@ui/drag/drop-target';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { BoldFirstWord } from '@ui/text/bold-first-word';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { Candidate } from '../records/shift-candidates';
import { overlapsOf } from './overlaps';
import { useShiftName } from './use-shift-name';

interface Props {
  shift: Candidate;
}

export const BoardShiftCard = observer(function BoardShiftCard({ shift }: Props) {
  const board = useBoard();
  const { drag, drops, fleet, shifts, assignments } = board;
  const { time, name } = useShiftName(shift);
  const planned = shift.jobScheduleShift;
  const open = (kind: 'release' | 'details' | 'tractor' | 'driver day') => () =>
    board.openDialog({ kind, shift });

  // A drop shows at once, before the server has sent the shift's own copy of the driver or trailer.
  const driver = shift.sellerOperationsContact ?? fleet.driver(shift.sellerOperationsContactId);
  const draftDriver =
    shift.sellerOperationsContactDraft ?? fleet.driver(shift.sellerOperationsContactDraftId);
  const trailer = shift.trailer ?? fleet.trailer(shift.trailerId);
  const draftTrailer = shift.trailerDraft ?? fleet.trailer(shift.trailerDraftId);

  return (
    <DropTarget drag={drag} offer={(cargo) => drops.onShift(shift, name, cargo)} showsWhenReady>
      <Draggable
        drag={drag}
        dragId={`shift-${shift.id}`}
        cargo={() => ({ kind: 'shift' as const, label: name, shift })}
        className="grid grid-cols-[1fr_auto] items-center gap-x-3 gap-y-1.5 px-3 py-2 @3xl:grid-cols-[minmax(0,3fr)_minmax(0,4fr)_minmax(0,4fr)_auto]"
      >
        <div className="flex min-w-0 items-center gap-1">
          <DragHandle label={name} />
          <div className="min-w-0">
            <p className="tabular-nums">
              <BoldFirstWord text={time} /> {planned?.isFlexible && <Badge>Flexible</Badge>}
            </p>
            <p className="truncate text-xs text-ink-muted">
              {compact([shift.lineupTrailerClassification?.name, planned?.startSite?.name]).join(' · ')}
            </p>
          </div>
        </div>

        <div className="col-span-full grid grid-cols-[3fr_2fr] gap-2 @max-3xl:order-1 @3xl:col-span-1">
          <Slot shift={shift} kind="driver" real={driver?.name} draft={draftDriver?.name} />
          <Slot shift={shift} kind="trailer" real={trailer?.number} draft={draftTrailer?.number} />
        </div>

        <div className="col-span-full flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1 @max-3xl:order-1 @3xl:col-span-1">
          <ShiftWarnings shift={shift} />
          <LoadCount
            counts={shifts.tickets}
            workingShiftId={shift.id}
            expectedLoads={planned?.expectedMaterialTransactionCount}
          />
        </div>

        <Menu aria-label={`Actions for ${name}`}>
          <MenuItem onClick={open('details')}>Details and Parking</MenuItem>
          <MenuItem onClick={open('release')}>Attach Release</MenuItem>
          <MenuItem onClick={open('tractor')}>Swap Tractor</MenuItem>
          {shift.hasDriver && <MenuItem onClick={open('driver day')}>Edit Driver Day</MenuItem>}
          {shift.hasDraft && (
            <MenuItem
              onClick={() =>
                assignments.saveTask.start(shift, {
                  sellerOperationsContactDraftId: null,
                  trailerDraftId: null,
                })
              }
            >
              Discard Draft
            </MenuItem>
          )}
          <MenuItem link={{ to: `${TRUCKER}.shifts.show`, params: { shift_id: shift.id } }}>
            Open Shift
          </MenuItem>
        </Menu>

        <Notes shift={shift} />
      </Draggable>
    </DropTarget>
  );
});

interface SlotProps extends Props {
  kind: 'driver' | 'trailer';
  real: Maybe<string>;
  draft: Maybe<string>;
}

function Slot({ shift, kind, real, draft }: SlotProps) {
  const board = useBoard();
  const text = draft ? compact([real, draft]).join(' → ') : real;

  return (
    <Btn
      size="sm"
      icon={kind}
      tone={text ? undefined : 'orange'}
      className={cn(
        'min-w-0 justify-start',
        text && 'print:inline-flex',
        draft && 'border-dashed text-ink-muted',
      )}
      onClick={() => board.openDialog({ kind, shift })}
    >
      {text ?? `Add ${kind}`}
    </Btn>
  );
}

const ShiftWarnings = observer(function ShiftWarnings({ shift }: Props) {
  const { shifts, assignments, fleet } = useBoard();
  const formatDateTime = useFormatDateTime();

  const overlaps = () => overlapsOf(shift, shifts.all);
  const driversSharingEquipment = derived(() => overlaps().overlappingDriverNames.join(', '));
  const otherStarts = derived(() =>
    overlaps()
      .sameDriver.map((other) => formatDateTime(other.startAt, 'LT', { timeZone: zoneOf(other) }))
      .join(', '),
  );
  // The night shift may have been assigned after this one.
  const night = derived(() => fleet.nightBefore(shift));
  const isAsked = shift.hasDriver && shift.acceptedTrucker?.manageDriverAssignmentAcknowledgement;

  return (
    <>
      {shift.hasDraft && (
        <>
          <Badge>Draft</Badge>
          <Btn size="sm" icon="check" onClick={() => assignments.confirmDraft(shift)}>
            Confirm
          </Btn>
        </>
      )}
      {isAsked &&
        (shift.hasAcknowledgement ? (
          <Badge icon="check">Acknowledged</Badge>
        ) : (
          <Badge tone="yellow">Not acknowledged</Badge>
        ))}
      {fleet.unableOf(shift).map((text) => (
        <Badge key={text} tone="red">
          {text}
        </Badge>
      ))}
      {fleet.absencesFrom(shift).map(({ absence, name }) => (
        <Badge key={absence.id} tone="red">
          {name} {awayDuring(shift, absence, zoneOf(shift))}
        </Badge>
      ))}
      {otherStarts && <span className="text-xs text-warning-ink">Also drives at {otherStarts}</span>}
      {night?.endAt && (
        <span className="text-xs text-warning-ink">
          Also drives until {formatDateTime(night.endAt, 'LT', { timeZone: zoneOf(night) })}
        </span>
      )}
      {driversSharingEquipment && (
        <span className="text-xs wrap-anywhere text-danger-ink">
          Shares equipment with {driversSharingEquipment}
        </span>
      )}
    </>
  );
});

const Notes = observer(function Notes({ shift }: Props) {
  const board = useBoard();
  const instructions = compact([
    shift.job?.dispatchInstructions,
    shift.jobScheduleShift?.dispatchInstructions,
  ]);
  const releases = shift.materialPurchaseOrderReleases;

  return (
    <div className="order-1 col-span-full flex flex-wrap items-center gap-x-3 gap-y-1 text-xs empty:hidden @3xl:pl-7 @3xl:touch:pl-0">
      {!shift.hasDriver && (
        <RefusalStatus
          tenderJobScheduleShiftId={shift.id}
          shift={{ startAt: shift.startAt, cancelledAt: null }}
        />
      )}

      {board.isOn('isShowingPurchaseOrders')
        ? releases.map(({ id, token, isRedeemed }) =>
            isRedeemed ? (
              <Badge key={id}>{token} redeemed</Badge>
            ) : (
              <Draggable
                key={id}
                drag={board.drag}
                dragId={`release-${id}`}
                cargo={() => ({
                  kind: 'release' as const,
                  label: joinPresent(['release', token]),
                  releaseId: id,
                })}
                className="flex items-center rounded-control border touch:pl-2"
              >
                <DragHandle label={joinPresent(['release', token])} />
                {token}
                <Btn
                  variant="ghost"
                  size="xs"
                  icon="times"
                  aria-label={joinPresent(['Detach release', token])}
                  onClick={() => board.assignments.unassignReleaseTask.start(shift, id)}
                />
              </Draggable>
            ),
          )
        : releases.length > 0 && (
            <Badge onClick={() => board.turn('isShowingPurchaseOrders', true)}>
              {releases.length === 1
                ? joinPresent(['Release', releases[0]?.token])
                : `${releases.length} releases`}
            </Badge>
          )}

      {board.isOn('isShowingDispatchInstructions') && instructions.length > 0 && (
        <p className="w-full wrap-anywhere whitespace-pre-line text-ink-muted">{instructions.join('\n')}</p>
      )}
    </div>
  );
});
