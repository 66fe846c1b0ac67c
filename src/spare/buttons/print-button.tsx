import { useService } from '@core/services/use-service';
import { Btn, type BtnProps } from '@ui/buttons/btn';
import { Printing } from '@ui/print/printing';
import { observer } from 'mobx-react-lite';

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
