const DELAYS = ['0ms', '200ms', '400ms'];

export function LoadingEllipsis() {
  return (
    <span aria-hidden>
      {DELAYS.map((animationDelay) => (
        <span key={animationDelay} style={{ animationDelay }} className="animate-pulse">
          .
        </span>
      ))}
    </span>
  );
}
