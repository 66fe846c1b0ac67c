import { useService } from '@core/services/use-service';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { Badge } from '@ui/badges/badge';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { materialName } from '../plan-material';
import { canCreateTickets } from './can-create-tickets';
import { oneClickObstacles, oneClickStatus } from './one-click-status';

const TONES = { Enabled: 'green', 'Some Materials/Sites Enabled': 'yellow', Disabled: 'grey' } as const;

/** Says how the plan's tickets are made. This follows from its materials. */
export const TicketsCard = observer(function TicketsCard({ plan }: PlanEditorProps) {
  const materials = useService(PlanParts).materials(plan.id).value;
  if (!materials) return null;

  const canCreate = canCreateTickets(materials);
  const status = oneClickStatus(plan.tonsPerCycle, materials);

  return (
    <Card shouldAnimate={false}>
      {materials.length > 0 && (
        <CardSection
          title="Ticket creation"
          summary={<Badge tone={canCreate ? 'blue' : 'green'}>{canCreate ? 'By hand' : 'Automatic'}</Badge>}
        >
          <CardBody className="text-ink-muted">
            {canCreate
              ? 'Tickets can be entered by hand: a material has no site, its site has no connected scale, or users make its tickets.'
              : 'Every ticket comes from the scale of a material site, so none is entered by hand.'}
          </CardBody>
        </CardSection>
      )}

      <CardSection title="One-click tickets" summary={<Badge tone={TONES[status]}>{status}</Badge>}>
        {materials.length === 0 && (
          <CardBody className="text-ink-muted">The plan has no materials yet.</CardBody>
        )}
        <List size="xs">
          {materials.map((material) => {
            const obstacles = oneClickObstacles(plan.tonsPerCycle, material);

            return (
              <ListItem
                key={material.id}
                icon={obstacles.length > 0 ? 'times-circle' : 'check-circle'}
                title={materialName(material)}
                subtitle={
                  obstacles.length > 0 ? obstacles.map((reason) => <p key={reason}>{reason}</p>) : 'Enabled'
                }
              />
            );
          })}
        </List>
      </CardSection>
    </Card>
  );
});
