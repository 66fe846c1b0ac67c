import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { useRecord } from '@data/loading/use-record';
import { MaterialSitePicker } from '@features/record-controls/pickers/material-pickers';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { Form } from '@ui/forms/form';
import { FormGrid, FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { ComponentPicker } from './component-picker';
import { MixDesignDraft, type MixDesignProps } from './mix-design-draft';
import type { ComponentDraft } from './mix-draft';

/** Edits a mix design in its place in the list. The record changes only when the user saves. */
export const MixDesignForm = observer(function MixDesignForm({
  onDone,
  ...props
}: MixDesignProps & { onDone: () => void }) {
  const { timeZoneId } = useService(NavHierarchy);
  const draft = useViewState(MixDesignDraft, props);
  const form = useForm({ model: draft, afterSubmit: onDone, relationLabels: { mix: 'Mix' } });
  const { mix } = draft;

  return (
    <Form form={form} label="Mix design" onCancel={onDone}>
      <FormSection title={draft.isNew ? 'New Mix Design' : 'Edit Mix Design'}>
        <TextInput {...form.field('description')} takesFocus={draft.isNew} />
        <MaterialSitePicker
          {...form.field('materialSiteIds', { label: 'Material sites' })}
          isMultiple
          supplierId={props.materialType.materialSupplierId}
        />
        <FormGrid columns={2}>
          <DateTimeInput {...form.field('startAt', { label: 'From' })} timeZoneId={timeZoneId} isClearable />
          <DateTimeInput
            {...form.field('endAt', { label: 'Until' })}
            timeZoneId={timeZoneId}
            isUpperLimit
            tense="upcoming"
            since={draft.startAt}
            isClearable
          />
        </FormGrid>
      </FormSection>

      <FormSection title="Mix">
        {mix.components.map((component) => (
          <ComponentInput
            key={component.materialTypeId}
            component={component}
            onRemove={() => mix.removeComponent(component)}
          />
        ))}
        <ComponentPicker
          existingIds={[props.materialType.id, ...mix.components.map(({ materialTypeId }) => materialTypeId)]}
          siteIds={draft.materialSiteIds}
          onPick={(id) => mix.addToMix(id)}
        />
      </FormSection>
    </Form>
  );
});

const ComponentInput = observer(function ComponentInput({
  component,
  onRemove,
}: {
  component: ComponentDraft;
  onRemove: () => void;
}) {
  const name = useRecord('material-type', component.materialTypeId)?.displayName ?? 'Material';
  const { isEnteringAsPercentageOfTotal: isPercentage } = component;
  const inputProps = { label: name, isLabelHidden: true, className: 'w-32' };

  return (
    <div className="flex flex-wrap items-center gap-2">
      <div className="w-full min-w-0 sm:w-auto sm:flex-1">
        <div className="truncate">{name}</div>
        {isPercentage && (
          <div className="text-xs text-ink-muted">Quantity {formatQuantity(component.quantity ?? 0)}</div>
        )}
      </div>

      {isPercentage ? (
        <NumberInput
          key="percentage"
          {...inputProps}
          suffix="%"
          value={component.shownPercentage}
          onChange={(percentage) => component.enterPercentage(percentage)}
        />
      ) : (
        <NumberInput
          key="quantity"
          {...inputProps}
          value={component.enteredQuantity}
          onChange={(quantity) => (component.enteredQuantity = quantity)}
        />
      )}

      <BtnToggle
        aria-label={`Enter ${name} as a percentage`}
        isActive={isPercentage}
        isDisabled={!component.canToggle}
        onClick={() => component.toggleIsEnteringAsPercentageOfTotal()}
      >
        %
      </BtnToggle>
      <Btn aria-label={`Remove ${name}`} icon="trash-alt" variant="ghost" onClick={onRemove} />
    </div>
  );
});
