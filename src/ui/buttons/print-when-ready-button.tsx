import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Page } from '@platform/page/page';
import { observer } from 'mobx-react-lite';
import { Btn } from './btn';

interface PrintWhenReadyProps {
  /** Called when the user wants to print. The screen then changes to its print layout. */
  onPrintRequested: () => void;
  isPrintingRequested: boolean;
  isReadyToPrint: boolean;
  cancelPrintMode: () => void;
}

class PrintWhenReady extends ViewState<PrintWhenReadyProps> {
  doPrint = (): void => {
    if (!this.props.isPrintingRequested) return this.printTask.start();

    this.printTask.cancelAll();
    this.props.cancelPrintMode();
  };

  printTask = task(this, { policy: 'drop' }, function* () {
    yield* sleep(1000);
    this.props.onPrintRequested();

    do yield* sleep(1000);
    while (!this.props.isReadyToPrint);

    this.use(Page).print();
  });
}

/** For a screen that must load or lay out more before it can be printed. */
export const PrintWhenReadyButton = observer(function PrintWhenReadyButton(props: PrintWhenReadyProps) {
  const { doPrint, printTask } = useViewState(PrintWhenReady, props);

  return props.isPrintingRequested ? (
    <Btn icon="times" onClick={doPrint}>
      Leave print view
    </Btn>
  ) : (
    <Btn icon="print" isPending={printTask.isRunning} onClick={doPrint}>
      Print
    </Btn>
  );
});
