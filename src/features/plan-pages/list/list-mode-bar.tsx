import { ModeBar } from '@ui/page/mode-bar';
import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import { BulkChange } from './bulk-change';

export const ListModeBar = observer(function ListModeBar(props: ComponentProps<typeof BulkChange>) {
  const { mode } = props;
  const leave = () => mode.enter(null);

  if (mode.isBulkChanging) {
    return (
      <ModeBar label="Change several plans" onDone={leave}>
        <BulkChange {...props} />
      </ModeBar>
    );
  }

  return (
    mode.isManagingQualityControlRequirements && (
      <ModeBar label="Manage quality control" onDone={leave}>
        <p>Add a requirement to a material, or open one to edit its note.</p>
      </ModeBar>
    )
  );
});
