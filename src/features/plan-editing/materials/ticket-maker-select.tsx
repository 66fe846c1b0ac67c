import { useService } from '@core/services/use-service';
import { formatKey } from '@lib/labels/key-labels';
import type { TicketMaker } from '@records/plans/materials/job-production-plan-material-site';
import { JobProductionPlanMaterialSiteMetadata } from '@records/plans/materials/job-production-plan-material-site-metadata';
import type { InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

export const TicketMakerSelect = observer(function TicketMakerSelect(props: InputProps<TicketMaker>) {
  const { defaultTicketMakers, metadata } = useService(JobProductionPlanMaterialSiteMetadata);

  return (
    <Select<TicketMaker>
      {...props}
      options={keyOptions(defaultTicketMakers)}
      selectedLabel={props.value && formatKey(props.value)}
      {...loadingProps(metadata)}
    />
  );
});
