import { Btn } from '@ui/buttons/btn';

interface Props {
  label: string;
  isOpen: boolean;
  onClick: () => void;
}

/** Folds a card away, from among its actions. */
export function FoldButton({ label, isOpen, onClick }: Props) {
  return (
    <Btn
      variant="ghost"
      size="sm"
      icon={isOpen ? 'chevron-down' : 'chevron-right'}
      aria-label={label}
      aria-expanded={isOpen}
      className="aria-expanded:bg-transparent"
      onClick={onClick}
    />
  );
}
