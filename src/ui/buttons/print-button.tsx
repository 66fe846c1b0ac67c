import { useService } from '@core/services/use-service';
import { Page } from '@platform/page/page';
import { Btn, type BtnProps } from './btn';

export function PrintButton({ documentTitle, ...props }: BtnProps & { documentTitle?: string }) {
  const page = useService(Page);

  return (
    <Btn icon="print" {...props} onClick={() => page.print(documentTitle)}>
      Print
    </Btn>
  );
}
