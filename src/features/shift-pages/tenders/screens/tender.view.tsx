import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { ShiftScopeMatchForm } from '@features/billing/shift-scopes/shift-scope-match-form';
import { HoldNotice } from '@features/plans/status/hold-notice';
import { ShiftDetails } from '@features/shift-pages/tender-shifts/shift-details';
import { TenderRatesCard } from '@features/shift-pages/tender-shifts/tender-rates-card';
import { TenderShiftDetails } from '@features/shifts/tender-shifts/tender-shift-details';
import { sortByDate } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { formatJobLabel } from '@lib/labels/job-labels';
import { isStepForward, statusAction } from '@lib/labels/status-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { isWithdrawn } from '@records/tenders/open-shifts';
import type { TenderStatus } from '@records/tenders/tender-statuses';
import { zoneOf } from '@records/zones/zone-of';
import { FinancialRights } from '@session/rights/financial-rights';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { Dialog } from '@ui/overlays/dialog';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TenderStatusDialog } from '../tender-status-dialog';
import { TenderRoute } from './tender.route';

export const TenderView = observer(function TenderView() {
  const { modelTask, statusOptions, isTruckers, tenderId } = useRoute(TenderRoute);
  const [detailedShiftId, setDetailedShiftId] = useState<string>();
  const { isMemberOfBranch, isManagerOfTrucker } = useService(SessionUser);
  const { canUserViewCustomerFinancials, canUserViewTruckerPay } = useService(FinancialRights);
  const perspective = isTruckers ? 'truckers' : 'customers';
  const [newStatus, setNewStatus] = useState<TenderStatus>();
  const newStatuses = [
    ...statusOptions.filter((status) => !isStepForward(status)),
    ...statusOptions.filter(isStepForward),
  ];

  return (
    <RecordPage
      from={modelTask}
      title={`Tender #${tenderId}`}
      icon="tender"
      header={(tender) => ({
        title: formatJobLabel(tender.job?.jobProductionPlan) || `Tender #${tenderId}`,
        subtitle: isTruckers ? (tender.seller?.companyName ?? 'Company Name') : tender.buyer?.companyName,
        status: <StatusBadge status={isWithdrawn(tender) ? 'withdrawn' : tender.status} />,
        actions: (
          <>
            {newStatuses.map((status) => (
              <Btn
                key={status}
                variant={isStepForward(status) ? 'primary' : 'secondary'}
                onClick={() => setNewStatus(status)}
              >
                {`${statusAction(status)} Tender`}
              </Btn>
            ))}
            {isTruckers && isManagerOfTrucker && <AssignDriversLink tender={tender} />}
          </>
        ),
        aside: <TenderFacts tender={tender} isTruckers={isTruckers} />,
      })}
    >
      {(tender) => (
        <>
          {/* Once work has begun, the page counts the drivers who have not checked in. An offer stays as its trucker has read it. */}
          {tender.isAccepted && !newStatus && <RefreshWhileShown load={modelTask} />}
          {tender.job?.jobProductionPlan && <HoldNotice plan={tender.job.jobProductionPlan} />}
          <TenderShiftDetails tender={tender} perspective={perspective} onShowDetails={setDetailedShiftId} />
          {detailedShiftId && (
            <Dialog title="Shift Details" size="lg" onClose={() => setDetailedShiftId(undefined)}>
              <ShiftDetails plannedShiftId={detailedShiftId} showTrucker={!isTruckers} />
            </Dialog>
          )}
          {(isTruckers ? canUserViewTruckerPay : canUserViewCustomerFinancials) && (
            <TenderRatesCard tender={tender} />
          )}
          {isMemberOfBranch && (
            <Card>
              <CardSection title="Does a Rate Apply?">
                <ShiftScopeMatchForm
                  tenderId={tender.id}
                  organizationId={isTruckers ? tender.sellerId : tender.buyerId}
                  perspective={perspective}
                />
              </CardSection>
            </Card>
          )}
          {newStatus && (
            <TenderStatusDialog
              tender={tender}
              newStatus={newStatus}
              reload={modelTask.reload}
              onClose={() => setNewStatus(undefined)}
            />
          )}
        </>
      )}
    </RecordPage>
  );
});

/** Links to the first shift that has no driver, once the trucker has accepted the tender. */
const AssignDriversLink = observer(function AssignDriversLink({ tender }: { tender: RecordOf<'tender'> }) {
  const [open] = sortByDate(
    tender.tenderJobScheduleShifts.filter((shift) => !shift.cancelledAt && !shift.driver),
    'startAt',
  );
  if (!tender.isAccepted || !open?.startAt) return null;

  const date = dayOf(open.startAt, zoneOf(open));

  return (
    <BtnLinkTo to="~shifts.management" query={{ date }} variant="primary" icon="driver">
      Assign Drivers
    </BtnLinkTo>
  );
});

interface FactsProps {
  tender: RecordOf<'tender'>;
  isTruckers: boolean;
}

const TenderFacts = observer(function TenderFacts({ tender, isTruckers }: FactsProps) {
  const formatWhen = useFormatWhen();
  const history = sortByDate(tender.tenderStatusChanges, 'changedAt').toReversed();

  return (
    <>
      <Card title="Details">
        <CardRow label="From">{tender.buyer?.companyName}</CardRow>
        <CardRow label="To">{tender.seller?.companyName}</CardRow>
        {isTruckers && <CardRow label="Customer">{tender.job?.customer?.companyName}</CardRow>}
        <CardRow label="Created">{formatWhen(tender.createdAt)}</CardRow>
        {isTruckers && (
          <CardRow
            label="Financial contact"
            valueIfBlank="Not set"
            actions={
              <BtnLinkTo
                to="~tenders.show.edit"
                variant="ghost"
                size="sm"
                icon="edit"
                aria-label="Change financial contact"
              />
            }
          >
            {tender.sellerFinancialContact?.name}
          </CardRow>
        )}
      </Card>

      {history.length > 0 && (
        <Card title="History">
          {history.map((change) => (
            <CardBody key={change.id}>
              <StatusChangeDisplay statusChange={change} />
            </CardBody>
          ))}
        </Card>
      )}
    </>
  );
});
