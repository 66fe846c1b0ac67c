import { useService } from '@core/services/use-service';
import { observer } from 'mobx-react-lite';
import { Printing } from '../print/printing';
import { Btn, type BtnProps } from './btn';

/** @public */
export const PrintButton = observer(function PrintButton({
  documentTitle,
  ...props
}: BtnProps & { documentTitle?: string }) {
  const { printTask } = useService(Printing);

  return (
    <Btn
      icon="print"
      {...props}
      isPending={printTask.isRunning}
      onClick={() => printTask.start(documentTitle)}
    >
      Print
    </Btn>
  );
});
