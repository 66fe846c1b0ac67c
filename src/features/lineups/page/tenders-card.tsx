import { useService } from '@core/services/use-service';
import { PlanRates } from '@features/shifts/tender-rates/plan-rates';
import { formatJobName } from '@lib/labels/job-labels';
import { FinancialRights } from '@session/rights/financial-rights';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { observer } from 'mobx-react-lite';
import { useLineupShow } from './lineup-show-context';

/** The standing tenders of the lineup's plans, with their rates. */
export const TendersCard = observer(function TendersCard() {
  const { allJobProductionPlans } = useLineupShow();
  const { canUserViewCustomerFinancials } = useService(FinancialRights);
  if (allJobProductionPlans.length === 0 || !canUserViewCustomerFinancials) return null;

  return (
    <Card>
      <CardSection title="Tenders" isInitiallyOpen={false}>
        <PlanRates
          planIds={allJobProductionPlans.map(({ id }) => id)}
          emptyText="Only approved plans have rates"
          heading={(plan) => <CardBody className="font-medium">{formatJobName(plan)}</CardBody>}
        />
      </CardSection>
    </Card>
  );
});
