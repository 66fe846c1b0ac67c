import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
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
  const { materialTypeId } = ticket;
  if (!isMemberOfBranch || !materialTypeId) return description;

  return (
    <InlineEditor<Maybe<string>>
      label="Mix design"
      value={ticket.materialMixDesignId}
      // The text is empty until the description is loaded. Otherwise the editor would show the id.
      display={description ?? ''}
      blankLabel={ticket.materialMixDesignId ? '' : undefined}
      save={(materialMixDesignId) => saveValues(ticket, { materialMixDesignId })}
    >
      {(field) => <MixDesignSelect materialTypeId={materialTypeId} field={field} />}
    </InlineEditor>
  );
});

/** Opens the page of the ticket's material, where its mix designs are made and edited. */
export const AllDesignsBtn = observer(function AllDesignsBtn({ ticket }: TicketProps) {
  const { isMemberOfBranch } = useService(SessionUser);
  const { materialType } = ticket;

  return (
    isMemberOfBranch &&
    materialType?.hasMaterialSupplier && (
      <BtnLinkTo
        variant="ghost"
        to="browse.material-types.show"
        params={{ material_type_id: materialType.id }}
      >
        All Designs
      </BtnLinkTo>
    )
  );
});

const MixDesignSelect = observer(function MixDesignSelect({
  materialTypeId,
  field,
}: {
  materialTypeId: string;
  field: BoundField<Maybe<string>>;
}) {
  const store = useService(Store);
  const designs = useComputedTask(materialTypeId, function* (id) {
    const options = { include: 'material-mix-designs', reload: true };
    return (yield* store.find('material-type', id, options)).materialMixDesigns;
  });

  return (
    <Select<string>
      {...field}
      {...loadingProps(designs)}
      isClearable
      options={idOptions(designs.value ?? [], 'description')}
    />
  );
});
