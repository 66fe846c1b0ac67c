import type { Plan, PlanEditorProps } from '@features/plan-editing/editor/plan-editor';
import { Badge } from '@ui/badges/badge';
import { Card, CardBody } from '@ui/cards/card';
import { observer } from 'mobx-react-lite';

/** Some material's tickets do not come from a connected scale. */
export function canCreateTickets(plan: Plan): boolean {
  return plan.jobProductionPlanMaterialTypes.some(
    ({ materialSite, isUserTicketMaker }) =>
      !materialSite?.materialTransactionIntegration || isUserTicketMaker,
  );
}

export const TicketCreation = observer(function TicketCreation({ plan }: PlanEditorProps) {
  const canCreate = canCreateTickets(plan);

  return (
    <Card
      title="Ticket creation"
      shouldAnimate={false}
      actions={<Badge tone={canCreate ? 'blue' : 'green'}>{canCreate ? 'By hand' : 'Automatic'}</Badge>}
    >
      <CardBody className="text-ink-muted">
        {canCreate
          ? 'Tickets can be entered by hand: a material has no site, its site has no connected scale, or users make its tickets.'
          : 'Every ticket comes from the scale of a material site, so none is entered by hand.'}
      </CardBody>
    </Card>
  );
});
