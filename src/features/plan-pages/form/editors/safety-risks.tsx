import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useQueryAll } from '@data/loading/use-query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { Form } from '@ui/forms/form';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { RiskSuggestions } from './risk-suggestions';

const SAFETY_RISK = 'job-production-plan-safety-risk';

export const SafetyRisks = observer(function SafetyRisks({ plan }: PlanEditorProps) {
  const store = useService(Store);

  const loading = useQueryAll(SAFETY_RISK, { filter: { 'job-production-plan': plan.id } });
  const risks = store
    .peekAll(SAFETY_RISK)
    .filter((risk) => !risk.isNew && risk.jobProductionPlanId === plan.id);

  const form = useForm({
    model: useFormValues({ description: '' }),
    rules: () => ({ description: validates.presence() }),
    submit: (values) => saveValues(store.create(SAFETY_RISK, { jobProductionPlan: plan }), values),
    afterSubmit: (values) => (values.description = ''),
  });

  return (
    <Card title="Safety risks" subtitle="The safety meeting goes over these." shouldAnimate={false}>
      <Loaded from={loading}>
        {() =>
          risks.length > 0 && (
            <List aria-label="Safety risks">
              {risks.map((risk) => (
                <ListItem key={risk.id} title={risk.description} actions={<DeleteBtn model={risk} />} />
              ))}
            </List>
          )
        }
      </Loaded>

      <CardBody>
        <Form form={form} label="New safety risk" footer={null}>
          <div className="flex items-start gap-2">
            <TextInput
              {...form.field('description', { label: 'Risk' })}
              isLabelHidden
              placeholder="Describe a risk"
              className="flex-1"
            />
            <SubmitButton form={form} variant="secondary" submitLabel="Add Risk" />
          </div>
        </Form>
      </CardBody>
      <RiskSuggestions plan={plan} listed={risks.map(({ description }) => description)} />
    </Card>
  );
});
