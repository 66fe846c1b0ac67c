import { Btn } from '../buttons/btn';

interface Props {
  label: string;
  isOpen: boolean;
  onClick: () => void;
}

/**
 * A button in a card's header that folds the card's content. Put it first among the card's actions. It shows as the last one, and
 * the others stay above it.
 */
export function FoldButton({ label, isOpen, onClick }: Props) {
  return (
    <Btn
      variant="ghost"
      icon={isOpen ? 'chevron-down' : 'chevron-right'}
      aria-label={label}
      tooltip=""
      aria-expanded={isOpen}
      className="static order-last cover-parent aria-expanded:bg-transparent"
      onClick={onClick}
    />
  );
}
