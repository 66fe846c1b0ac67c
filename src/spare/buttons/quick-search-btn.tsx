import { useService } from '@core/services/use-service';
import { QuickSearch } from '@features/shell/fast-menu/quick-search';
import { Btn, type BtnProps } from '@ui/buttons/btn';

interface Props extends Omit<BtnProps, 'onClick'> {
  /** The text to search for. */
  text: string;
}

/** Opens the quick menu and searches for a text. */
export function QuickSearchBtn({ text, ...look }: Props) {
  const { open } = useService(QuickSearch);

  return <Btn icon="search" {...look} onClick={() => open(text)} />;
}
