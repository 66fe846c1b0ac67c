import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { isListed } from '@data/loading/record-list';
import { useQueryAll } from '@data/loading/use-query-all';
import { Store } from '@data/store/store';
import { dayOf } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { MaterialType } from '@records/materials/material-type';
import type { MaterialTypeUnavailability } from '@records/materials/material-type-unavailability';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CUSTOMER } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { DateInput } from '@ui/dates/date-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { UnavailabilityDraft } from './unavailability-draft';

interface Props {
  materialType: MaterialType;
  canEdit: boolean;
}

/** Lists the days on which a type is not available. Plans of those days do not offer the type. */
export const Unavailabilities = observer(function Unavailabilities({ materialType, canEdit }: Props) {
  const formatWhen = useFormatWhen();
  const store = useService(Store);
  const { branchTimeZoneId: zone } = useService(NavHierarchy);
  const [edited, setEdited] = useState<MaterialTypeUnavailability | 'new'>();
  const dayText = (time: Maybe<Date>) => formatWhen(time && dayOf(time, zone));

  const loaded = useQueryAll('material-type-unavailability', {
    filter: { 'material-type': materialType.id },
  });
  const periods = store
    .peekAll('material-type-unavailability')
    .filter((each) => isListed(each) && each.materialTypeId === materialType.id);

  return (
    <Card
      title="Unavailable"
      actions={
        canEdit && (
          <Btn size="sm" icon="plus" onClick={() => setEdited('new')}>
            Add Days
          </Btn>
        )
      }
    >
      <LoadedItems
        from={loaded}
        items={sortBy(periods, 'startAt')}
        empty={{ title: 'Always available', isCompact: true }}
      >
        {(items) => (
          <List aria-label="Unavailable days">
            {items.map((each) => (
              <ListItem
                key={each.id}
                title={
                  each.endAt
                    ? joinPresent(uniq([dayText(each.startAt), dayText(each.endAt)]), ' – ')
                    : `From ${dayText(each.startAt)}`
                }
                subtitle={each.description}
                actions={
                  canEdit && (
                    <>
                      <Btn size="sm" icon="edit" aria-label="Edit" onClick={() => setEdited(each)} />
                      <DeleteBtn model={each} />
                    </>
                  )
                }
              />
            ))}
          </List>
        )}
      </LoadedItems>

      {edited && (
        <UnavailabilityForm
          materialType={materialType}
          unavailability={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
        />
      )}
    </Card>
  );
});

interface FormProps {
  materialType: MaterialType;
  unavailability?: MaterialTypeUnavailability;
  onClose: () => void;
}

const UnavailabilityForm = observer(function UnavailabilityForm({
  onClose,
  materialType,
  unavailability,
}: FormProps) {
  const formatWhen = useFormatWhen();
  const draft = useViewState(UnavailabilityDraft, { materialType, unavailability });
  const form = useForm({ model: draft, afterSubmit: onClose });

  return (
    <FormDialog form={form} title="Unavailable Days" description={materialType.displayName} onClose={onClose}>
      <FormSection columns={2}>
        <DateInput {...form.field('startOn', { label: 'First day' })} isClearable />
        <DateInput {...form.field('endOn', { label: 'Last day' })} isClearable />
        <TextInput {...form.field('description')} className="col-span-full" />
      </FormSection>

      {draft.overlappingPlans.length > 0 && (
        <Card title="Plans in the way">
          <List aria-label="Plans in the way">
            {draft.overlappingPlans.map((plan) => (
              <ListItem
                key={plan.id}
                link={{
                  to: `${CUSTOMER}.job-production-plans.show`,
                  params: {
                    branch_id: plan.customer?.brokerId ?? '',
                    customer_id: plan.customerId ?? '',
                    job_production_plan_id: plan.id,
                  },
                }}
                title={formatJobName(plan)}
                subtitle={formatWhen(plan.startOn)}
              />
            ))}
          </List>
        </Card>
      )}
    </FormDialog>
  );
});
