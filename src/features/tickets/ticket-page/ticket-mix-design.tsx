import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import type { BoundField } from '@ui/forms/bound-field';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const labelOf = ({ description }: RecordOf<'material-mix-design'>) => description || 'Unnamed mix design';

/** The recipe of a load, which the branch may correct. */
export const TicketMixDesign = observer(function TicketMixDesign({ ticket }: TicketProps) {
  const { isMemberOfBranch } = useService(SessionUser);
  const { materialTypeId, materialMixDesign: design } = ticket;
  const name = design?.description === undefined ? undefined : labelOf(design);
  if (!isMemberOfBranch || !materialTypeId) return name;

  return (
    <InlineEditor<Maybe<string>>
      label="Mix design"
      value={ticket.materialMixDesignId}
      // The text is empty until the description is loaded. Otherwise the editor would show the id.
      display={name ?? ''}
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
  const formatWhen = useFormatWhen();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const dayOf = (time: Date) => formatWhen(time, { timeZone, isDayOnly: true });
  const designs = useComputedTask(materialTypeId, function* (id) {
    const { materialMixDesigns } = yield* store.find('material-type', id, {
      include: 'material-mix-designs',
      meta: { 'material-mix-designs': 'material_sites' },
      reload: true,
    });
    return materialMixDesigns;
  });

  return (
    <Select<string>
      {...field}
      {...loadingProps(designs)}
      isClearable
      options={(designs.value ?? []).map((design) => ({
        value: design.id,
        label: labelOf(design),
        isName: true,
        // Another plant's design, or next year's, often has the same description, or none.
        description: joinPresent(
          [
            ...(design.meta.material_sites ?? []).map(({ name }) => name),
            design.startAt && `From ${dayOf(design.startAt)}`,
            design.endAt && `Until ${dayOf(design.endAt)}`,
          ],
          ' · ',
        ),
      }))}
    />
  );
});
