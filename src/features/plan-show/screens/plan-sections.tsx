import type { RecordOf } from '@core/store/record-types';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { observer } from 'mobx-react-lite';
import type { PlanPageScreen } from './plan-page.route';

interface PlanSectionsProps {
  plan: RecordOf<'job-production-plan'>;
  screen: PlanPageScreen;
}

/** The page's collapsible sections. Each loads what it needs when it is first opened. */
export const PlanSections = observer(function PlanSections({ plan, screen }: PlanSectionsProps) {
  const openCards = {
    openSections: screen.openCards,
    onSetOpenSections: (keys: string) => (screen.openCards = keys),
  };

  return (
    <Card title="Plan" {...openCards}>
      <CardSection title="Planning">
        <CardRow label="Notes">{plan.notes}</CardRow>
      </CardSection>
    </Card>
  );
});
