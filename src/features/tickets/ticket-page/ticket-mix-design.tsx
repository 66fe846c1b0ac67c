import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import type { BoundField } from '@ui/forms/bound-field';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

/** The recipe of a load, which the branch may correct. */
export const TicketMixDesign = observer(function TicketMixDesign({ ticket }: TicketProps) {
  const { isMemberOfBranch } = useService(SessionUser);
  const description = ticket.materialMixDesign?.description;
  if (!isMemberOfBranch || !ticket.materialTypeId) return description;

  return (
    <InlineEditor<Maybe<string>>
      label="Mix design"
      value={ticket.materialMixDesignId}
      display={description}
      save={(materialMixDesignId) => saveValues(ticket, { materialMixDesignId })}
    >
      {(field) => <MixDesignSelect materialTypeId={ticket.materialTypeId} field={field} />}
    </InlineEditor>
  );
});

const MixDesignSelect = observer(function MixDesignSelect({
  materialTypeId,
  field,
}: {
  materialTypeId: Maybe<string>;
  field: BoundField<Maybe<string>>;
}) {
  const queryAll = useService(QueryAll);
  const designs = useComputedTask(materialTypeId, (id) =>
    queryAll.perform('material-mix-design', { filter: { 'material-type': id } }),
  );

  return (
    <Select<string>
      {...field}
      {...loadingProps(designs)}
      isClearable
      options={idOptions(designs.value ?? [], 'description')}
    />
  );
});
