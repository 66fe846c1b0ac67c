/** Answers a function that scrolls the page until an element's top edge, plus `offset`, is at the top of the window. */
export function useScrollToElement() {
  return (element: Element, { offset = 0 } = {}) => {
    window.scrollTo({
      top: element.getBoundingClientRect().top + window.scrollY + offset,
      behavior: 'smooth',
    });
  };
}
