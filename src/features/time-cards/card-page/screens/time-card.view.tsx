import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { saveValues } from '@data/persistence/save-values';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { AuditToggle } from '@features/time-cards/card-actions/audit-toggle';
import {
  ApprovalProcessRow,
  PayrollCertificationToggle,
  TrailerRequiredToggle,
} from '@features/time-cards/card-actions/card-toggles';
import { mayReview } from '@features/time-cards/card-actions/change-time-card-status';
import { TimeCardActions } from '@features/time-cards/card-actions/time-card-actions';
import { TimeChanges } from '@features/time-cards/card-actions/time-changes';
import { FinancialCalculations } from '@features/time-cards/card-financials/financial-calculations';
import type { FinancialPerspective } from '@features/time-cards/card-financials/quantity-lines';
import { CardEvidence } from '@features/time-cards/card-form/card-evidence';
import { DriverDayShortfallStatus } from '@features/time-cards/shortfalls/driver-day-shortfall-status';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatJobLabel } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { TimeCard } from '@records/time-cards/time-card';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { CardRow } from '@ui/cards/card-row';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { TextArea } from '@ui/inputs/text-area';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { GrantedRights } from '@ui/rights/granted-rights';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { CardInvoices } from '../card-invoices';
import { TimeCardRoute } from './time-card.route';

export const TimeCardView = observer(function TimeCardView() {
  const { modelTask, perspective } = useRoute(TimeCardRoute);
  const { format: formatDateTime, formatEnd, formatWhen } = useService(DateTimeFormatter);
  const { reload } = modelTask;

  return (
    <RecordPage
      from={modelTask}
      title="Time Card"
      icon="time-card"
      header={(card) => ({
        title:
          joinPresent(
            [card.driver?.name, formatWhen(card.startAt, { timeZone: zoneOf(card), isDayOnly: true })],
            ' · ',
          ) || 'Time Card',
        subtitle: formatJobLabel(card.jobProductionPlan),
        status: (
          <>
            <StatusBadge status={card.status} /> {card.isInvoiced && <Badge>Invoiced</Badge>}
          </>
        ),
        actions: card.isEditable && card.meta.current_user_can_update_time_card && (
          <BtnLinkTo to="~time-cards.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: card.isEditable && card.meta.current_user_can_update_time_card && (
          <MenuItem link={{ to: '~time-changes.new' }} icon="clock">
            Record a Time Change
          </MenuItem>
        ),
        aside: (
          <>
            <TimeCardActions timeCard={card} reload={reload} />
            <CardDetails card={card} perspective={perspective} reload={reload} />
          </>
        ),
        // Stands below the status buttons. Otherwise a phone would show those buttons only after a chart and a map.
        below: (
          <>
            {card.tenderJobScheduleShift && (
              <CardEvidence
                shift={card.tenderJobScheduleShift}
                afterTimeCardSave={card.meta.current_user_can_update_time_card ? reload : undefined}
              />
            )}
            <TimeChanges timeCard={card} canChange={!card.isEditable && mayReview(card)} />
          </>
        ),
      })}
    >
      {(card) => {
        const canUpdate = Boolean(card.meta.current_user_can_update_time_card);
        const zone = { timeZone: zoneOf(card) };
        const minutes = perspective === 'customer' ? card.customerTotalMinutes : card.truckerTotalMinutes;

        return (
          <>
            <Card>
              <CardCells>
                <CardCell label="Start">{formatDateTime(card.startAt, 'LT', zone)}</CardCell>
                <CardCell label="End">{formatEnd(card.startAt, card.endAtDate, zone)}</CardCell>
                <CardCell label="Down">
                  {card.downMinutes ? formatHoursMinutes(card.downMinutes) : null}
                </CardCell>
                <CardCell label="Total">{minutes === null ? null : formatHoursMinutes(minutes)}</CardCell>
              </CardCells>
            </Card>
            <FinancialCalculations timeCards={[card]} routePerspective={perspective} />
            <DriverDayShortfallStatus timeCard={card} />
            <FileAttachments
              of={card}
              isReadOnly={!canUpdate}
              linkOf={({ id }) => ({
                to: '~time-cards.show.file-attachments.show',
                params: { file_attachment_id: id },
              })}
            />
          </>
        );
      }}
    </RecordPage>
  );
});

interface DetailsProps {
  card: TimeCard;
  perspective: FinancialPerspective;
  reload: () => void;
}

const CardDetails = observer(function CardDetails({ card, perspective, reload }: DetailsProps) {
  const preApproval = card.tenderJobScheduleShift?.timeCardPreApproval;
  const audit = card.timeCardApprovalAudit;
  const canAudit = card.isApproved && card.meta.current_user_can_audit;
  // The note may be about the driver, who can open this page, too. Its writer can always read it.
  const showsAuditNote = audit?.currentUserCanDestroy || (canAudit && audit?.note);

  return (
    <Card title="Details">
      <CardRow label="Ticket number">{card.ticketNumber}</CardRow>
      <CardRow label="Customer">{card.customer?.companyName}</CardRow>
      <CardRow label="Trucker">{card.trucker?.companyName}</CardRow>
      <CardRow label="Truck">{joinPresent([card.tractor?.number, card.trailer?.number], ' · ')}</CardRow>
      <CardInvoices card={card} perspective={perspective} />
      {preApproval && <CardRow label="Pre-approved by">{preApproval.createdBy?.name}</CardRow>}
      <ApprovalProcessRow timeCard={card} />
      {card.isPayrollCertificationRequired && (
        <CardRow label="Payroll">
          <PayrollCertificationToggle timeCard={card} />
        </CardRow>
      )}
      {(audit || canAudit) && (
        <CardRow label="Audit">
          <AuditToggle timeCardId={card.id} audit={audit} afterChange={reload} />
        </CardRow>
      )}
      {audit && showsAuditNote && (
        <CardRow label="Audit note">
          <InlineEditor
            label="Audit note"
            value={audit.note ?? ''}
            isDisabled={!audit.currentUserCanDestroy}
            save={(note) => saveValues(audit, { note })}
          >
            {(field) => <TextArea {...field} takesFocus />}
          </InlineEditor>
        </CardRow>
      )}
      {!card.trailerId && !card.isApproved && (
        <CardRow label="Trailer required for approval">
          <GrantedRights granted={['isUserBranchManager']}>
            <TrailerRequiredToggle timeCard={card} />
          </GrantedRights>
        </CardRow>
      )}
    </Card>
  );
});
