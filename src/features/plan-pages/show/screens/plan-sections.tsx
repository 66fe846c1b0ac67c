import { useService } from '@core/services/use-service';
import { TripCostAllocation } from '@features/equipment/trips/trip-cost-allocation';
import { DeveloperReferences } from '@features/organizations/developers/references/developer-references';
import { EditableRoster } from '@features/plan-crew/crew/editable-roster';
import { canUserEdit, type PlanProps } from '@features/plans/frame/plan';
import { PlanLineupDisplay } from '@features/plans/lineups/plan-lineup-display';
import { PlanRecap } from '@features/plans/recaps/plan-recap';
import { LaborEquipmentCost } from '@features/project-results/financials/labor-equipment-cost';
import { PlanFinancials } from '@features/project-results/financials/plan-financials';
import { PlanRates } from '@features/shifts/tender-rates/plan-rates';
import { ChecksumSection } from '@features/ticket-checks/checksum/checksum-section';
import { PlanTimeCards } from '@features/time-cards/management/plan-time-cards';
import { canHaveCosts } from '@records/ticket-exports/plan-labor-equipment-cost';
import { FinancialRights } from '@session/rights/financial-rights';
import { SessionUser } from '@session/user/session-user';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { LoadingRows } from '@ui/loading/loading-rows';
import { onDemand } from '@ui/loading/on-demand';
import { observer } from 'mobx-react-lite';
import { CostCodes } from '../sections/cost-codes';
import { JobSiteTimes } from '../sections/job-site-times';
import { OwnTimeSheetSection } from '../sections/own-time-sheet';
import { PlanInfo } from '../sections/plan-info';
import { PlanMaterials } from '../sections/plan-materials';
import { Planning } from '../sections/planning';
import { SafetyRisks } from '../sections/safety-risks';
import { PlanShiftsSection } from '../shifts/plan-shifts-section';
import { PlanTickets } from '../tickets/plan-tickets';
import type { PlanPageScreen } from './plan-page.route';

// The charts' code is fetched only when their section is opened.
const PlanDriverMovement = onDemand(
  async () =>
    (await import('@features/driver-movement/shift-movement/plan-driver-movement')).PlanDriverMovement,
  <LoadingRows count={3} />,
);

const TruckBalance = onDemand(
  async () => (await import('@features/monitoring/truck-balance/truck-balance')).TruckBalance,
  <LoadingRows count={3} />,
);

const ProductionAnalysis = onDemand(
  async () =>
    (await import('@features/monitoring/production-analysis/production-analysis')).ProductionAnalysis,
  <LoadingRows count={3} />,
);

/** The page's collapsible sections. Each loads what it needs when it is first opened. */
export const PlanSections = observer(function PlanSections({
  plan,
  screen,
}: PlanProps & { screen: PlanPageScreen }) {
  const { isMemberOfBranch } = useService(SessionUser);
  const { canUserViewCustomerFinancials, canUserViewProjectFinancials } = useService(FinancialRights);
  const isWorkDay = !plan.isTemplateOnly;

  return (
    <Card
      title="Plan"
      openSections={screen.openCards}
      onSetOpenSections={(keys) => (screen.openCards = keys)}
    >
      <CardSection title="Job Info">
        <PlanInfo plan={plan} />
      </CardSection>
      {(plan.developerId || plan.developerReferences.length > 0) && (
        <CardSection title="References" summary={plan.developerReferences.length || null}>
          <CardBody>
            <DeveloperReferences
              subjectType="job-production-plan"
              subjectId={plan.id}
              developerId={plan.developerId}
              isReadOnly={!canUserEdit(plan)}
            />
          </CardBody>
        </CardSection>
      )}
      <CardSection title="Materials" summary={plan.jobProductionPlanMaterialTypes.length || null}>
        <PlanMaterials plan={plan} />
      </CardSection>
      <CardSection title="Planning">
        <Planning plan={plan} />
      </CardSection>
      {plan.isManagingCrewRequirements && (
        // Links from equipment screens open this section by that name.
        <CardSection title="Crew Requirements" sectionName="Equipment Requirements">
          <EditableRoster plan={plan} />
        </CardSection>
      )}
      <OwnTimeSheetSection planId={plan.id} hasJobCompleted={plan.status === 'complete'} />
      <CardSection title="Safety Risks">
        <SafetyRisks plan={plan} />
      </CardSection>

      {isWorkDay && plan.requiresTrucking && (
        <>
          <CardSection
            title="Shifts"
            summary={plan.jobScheduleShifts.filter((shift) => !shift.cancelledAt).length || null}
          >
            <PlanLineupDisplay plan={plan} />
            <PlanShiftsSection
              plan={plan}
              view={screen.selectedShiftsView}
              onSelectView={(view) => (screen.selectedShiftsView = view)}
            />
          </CardSection>
          <CardSection title="Tickets" summary={plan.idsOf('materialTransactions').length || null}>
            <PlanTickets
              plan={plan}
              view={screen.selectedMaterialTransactionsView}
              onSelectView={(view) => (screen.selectedMaterialTransactionsView = view)}
            />
          </CardSection>
          {isMemberOfBranch && (
            <CardSection title="Checksum">
              <ChecksumSection plan={plan} />
            </CardSection>
          )}
          <CardSection title="Driver Movement">
            <PlanDriverMovement plan={plan} />
          </CardSection>
          <CardSection title="Time Cards">
            <PlanTimeCards plan={plan} />
          </CardSection>
        </>
      )}
      {plan.requiresTrucking && (
        <CardSection title="Truck Balance">
          <TruckBalance plan={plan} />
        </CardSection>
      )}
      {isWorkDay && plan.requiresTrucking && (
        <CardSection title="Production Analysis">
          <ProductionAnalysis plan={plan} />
        </CardSection>
      )}
      {canUserViewProjectFinancials && plan.equipmentMovementTripId && (
        <CardSection title="Movement Cost">
          <TripCostAllocation tripId={plan.equipmentMovementTripId} />
        </CardSection>
      )}
      {isWorkDay && (
        <CardSection title="Job Site Time">
          <JobSiteTimes plan={plan} />
        </CardSection>
      )}

      <CardSection title="Cost Codes">
        <CostCodes plan={plan} />
      </CardSection>
      {isWorkDay && canUserViewCustomerFinancials && (
        <CardSection title="Rates">
          <PlanRates planIds={[plan.id]} version={plan.status} emptyText="Only an approved plan has rates" />
        </CardSection>
      )}
      {canUserViewProjectFinancials && plan.projectId && (
        <CardSection title="Financials">
          <PlanFinancials
            plan={plan}
            view={screen.selectedFinancialsView}
            onSelectView={(view) => (screen.selectedFinancialsView = view)}
          />
        </CardSection>
      )}
      {isWorkDay && canUserViewProjectFinancials && canHaveCosts(plan) && (
        <CardSection title="Labor and Equipment Cost">
          <LaborEquipmentCost plan={plan} />
        </CardSection>
      )}
      {plan.status === 'complete' && (
        <CardSection title="Recap">
          <PlanRecap planId={plan.id} />
        </CardSection>
      )}
    </Card>
  );
});
