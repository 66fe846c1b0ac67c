import { useService } from '@core/services/use-service';
import type { PlanEditorProps } from '@features/plan-editing/editor/plan-editor';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { oneClickObstacles, oneClickStatus } from './one-click-status';
import { materialName } from './plan-material';

const TONES = { Enabled: 'green', 'Some Materials/Sites Enabled': 'yellow', Disabled: 'grey' } as const;

export const OneClickStatusCard = observer(function OneClickStatusCard({ plan }: PlanEditorProps) {
  const materials = useService(PlanParts).materials(plan.id).value;
  if (!materials) return null;

  const status = oneClickStatus(plan.tonsPerCycle, materials);

  return (
    <Card shouldAnimate={false}>
      <CardSection title="One-click tickets" summary={<Badge tone={TONES[status]}>{status}</Badge>}>
        <List size="xs">
          {materials.length === 0 && <ListItem subtitle="The plan has no materials." />}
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
