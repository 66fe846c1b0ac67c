import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { RequisitionInfo, RequisitionStatus } from '@features/shifts/requisitions/requisition-status';
import { Requisitions } from '@features/shifts/requisitions/requisitions';
import { PreApprovalForm } from '@features/time-cards/pre-approval/pre-approval-form';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatDateTime, useFormatRange } from '@platform/time/use-format-date-time';
import { CUSTOMER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { SelectBox } from '@ui/selection/select-box';
import { alignOf, Cell, Row, RowCell } from '@ui/tables/table-parts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { ManagedPlan } from '../records/managed-plan';
import type { ManagedShift } from '../records/managed-shift';
import { AllocationDialog } from './allocation-dialog';
import type { PlanGroupState } from './plan-group-state';
import { shownFrom } from './shift-columns';
import { ShiftEvidence, ShiftReview, TimeChangePanel } from './shift-panels';

/** Gives the server time to link a new time card to its shift. */
const CARD_LINK_MS = 300;

type Panel = 'review' | 'pre-approval' | 'time-change' | 'cost-codes';

interface Props {
  shift: ManagedShift;
  group: PlanGroupState;
}

/** A shift with its card, and beneath it the panel that the user has opened. */
export const ShiftRow = observer(function ShiftRow({ shift, group }: Props) {
  const formatDateTime = useFormatDateTime();
  const formatRange = useFormatRange();
  const flashMessages = useService(FlashMessages);
  const requisition = useService(Requisitions).newestOf(shift.id);
  const [panel, setPanel] = useState<Panel>();

  const { timeCard: card, sellerOperationsContact: driver } = shift;
  const { columns, plan } = group;
  const name = driver?.name ?? 'No driver';
  const close = () => setPanel(undefined);
  const opener = useRef<HTMLButtonElement>(null);

  const isOpen = !!panel;
  useEffect(() => (isOpen ? group.keepListed(shift) : undefined), [group, isOpen, shift]);

  /** Closes the review. If the user has opened another panel while the status was being saved, that panel stays open. */
  function finishReview() {
    flushSync(() => setPanel((open) => (open === 'review' ? undefined : open)));
    // Puts the keyboard's focus back on this row, so that the next card is only a few steps away.
    if (document.activeElement === document.body) opener.current?.focus();
  }

  const context = {
    timeOf: (at: Maybe<Date>) => formatDateTime(at, 'LT', { timeZone: plan.zone }),
    reload: () => group.reload(shift),
  };

  const afterRequisitionTask = useTask({ policy: 'restartable' }, function* (): Flow {
    group.followRequisitionsTask.start();
    yield* sleep(CARD_LINK_MS);
    group.reload(shift);
  });

  // The panel stays in view while a wide table is scrolled sideways.
  const beneath = (content: ReactNode, className?: string) => (
    <RowCell colSpan={columns.length + 3} className={className}>
      <div className="sticky left-gutter grid w-[calc(100cqw-2*var(--spacing-gutter))] grid-cols-1 gap-3">
        {content}
      </div>
    </RowCell>
  );

  return (
    <>
      <Row className={cn(panel && 'bg-hover')}>
        <Cell>{!card && <SelectBox selection={group.selection} item={shift} name={name} />}</Cell>
        <Cell className="max-w-56 min-w-32 whitespace-normal wrap-anywhere">
          <button
            ref={opener}
            type="button"
            aria-expanded={panel === 'review'}
            className="cursor-pointer text-left font-medium hover:underline touch:-my-3 touch:py-3"
            onClick={() => setPanel(panel === 'review' ? undefined : 'review')}
          >
            {name}
          </button>{' '}
          {driver?.isNewDriver && <Badge tone="blue">New</Badge>}
          {!card && requisition && <RequisitionStatus requisition={requisition} />}
          <div className="text-xs text-ink-muted">
            {joinPresent([context.timeOf(shift.startAt), shift.acceptedTrucker?.companyName], ' · ')}
          </div>
          {card && (
            // A phone has no room for these columns. But nobody should approve hours without seeing them.
            <div className="text-xs md:hidden print:hidden">
              {joinPresent(
                [
                  formatRange(card.startAt, card.endAtDate, { timeZone: plan.zone }),
                  card.ownHours != null && `${formatNumber(card.ownHours, { precision: 2 })} h`,
                ],
                ' · ',
              )}
            </div>
          )}
        </Cell>
        {columns.map((column) => (
          <Cell key={column.header} align={alignOf(column)} className={shownFrom(column)}>
            {column.cell(shift, context)}
          </Cell>
        ))}
        <Cell align="right" className="w-px">
          <Menu aria-label={`Actions for ${name}`}>
            <MenuItem icon="eye" onClick={() => setPanel('review')}>
              Review
            </MenuItem>
            {card?.status !== 'approved' && (
              <MenuItem icon="check" onClick={() => setPanel('pre-approval')}>
                {shift.timeCardPreApproval ? 'Edit Pre-approval' : 'Pre-approve'}
              </MenuItem>
            )}
            {card && (
              <>
                <MenuItem icon="clock" onClick={() => setPanel('time-change')}>
                  Change Times
                </MenuItem>
                <MenuItem icon="cost-code" onClick={() => setPanel('cost-codes')}>
                  Edit Cost Codes
                </MenuItem>
                <MenuItem icon="time-card" link={cardLink(shift, plan, card.id)}>
                  Open Time Card
                </MenuItem>
              </>
            )}
          </Menu>
          {card && panel === 'cost-codes' && (
            <AllocationDialog group={group} shifts={[shift]} onClose={close} />
          )}
        </Cell>
      </Row>

      {(group.isShowingDriverDayShifts || panel === 'review') &&
        shift.otherShiftsOfDay.length > 0 &&
        beneath(
          <ul className="text-xs text-ink-muted">
            {shift.otherShiftsOfDay.map(({ id, startAt, timeCard: other }) => (
              <li key={id}>
                Also that day:{' '}
                {other
                  ? `a card of ${formatRange(other.startAt, other.endAtDate, { timeZone: plan.zone })}`
                  : `a shift at ${context.timeOf(startAt)}`}
              </li>
            ))}
          </ul>,
        )}

      {!card &&
        requisition?.hasErrors &&
        panel !== 'review' &&
        beneath(<RequisitionInfo shiftIds={[shift.id]} />)}

      {panel === 'review' &&
        beneath(
          <ShiftReview
            shift={shift}
            reload={context.reload}
            afterRequisition={() => afterRequisitionTask.start()}
            afterStatusChange={finishReview}
          />,
          'bg-canvas',
        )}

      {panel === 'pre-approval' &&
        beneath(
          <>
            <Card
              title="Pre Approval Form"
              className="max-w-3xl"
              actions={
                <Btn
                  size="sm"
                  variant="ghost"
                  icon="times"
                  aria-label="Close Pre Approval Form"
                  onClick={close}
                />
              }
            >
              <CardBody>
                <PreApprovalForm
                  shiftId={shift.id}
                  onCancel={close}
                  afterSave={() => {
                    flashMessages.success('Pre-approval created successfully');
                    close();
                    context.reload();
                  }}
                />
              </CardBody>
            </Card>
            <ShiftEvidence shiftId={shift.id} />
          </>,
          'bg-warning-soft',
        )}

      {/* Users look up in the review when a driver came and left, and then go on with the times. */}
      <KeepsEntries items={panel === 'time-change' ? [panel] : []} keyOf={String} className={null}>
        {() =>
          beneath(<TimeChangePanel shiftId={shift.id} onClose={close} reload={context.reload} />, 'bg-canvas')
        }
      </KeepsEntries>
    </>
  );
});

function cardLink(shift: ManagedShift, plan: ManagedPlan, cardId: string): LinkTarget {
  return {
    to: `${CUSTOMER}.shifts.show.time-cards.show`,
    params: {
      branch_id: plan.brokerId ?? '',
      customer_id: plan.customerId ?? '',
      shift_id: shift.jobScheduleShift?.acceptedCustomerTenderJobScheduleShiftId ?? shift.id,
      time_card_id: cardId,
    },
  };
}
