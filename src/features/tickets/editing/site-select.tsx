import { humanize } from '@lib/text/casing';
import type { InputProps } from '@ui/inputs/input-props';
import { RecordSelect } from '@ui/selects/record-select';
import { observer } from 'mobx-react-lite';
import type { FormSite } from './records/ticket-forms';

type Props = InputProps<FormSite> & { sites: readonly FormSite[] };

export const SiteSelect = observer(function SiteSelect({ sites, ...props }: Props) {
  return (
    <RecordSelect<FormSite>
      {...props}
      records={sites}
      labelOf="name"
      descriptionOf={(site) => humanize(site.recordSchema.resource)}
    />
  );
});
