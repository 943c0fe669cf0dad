type Report = (entry: IntersectionObserverEntry) => void;

const reports = new WeakMap<Element, Report>();
const observers = new WeakMap<Element, IntersectionObserver>();

/** Reports whether the element is near the visible part of its page, at first and at each change. Returns what ends it. */
export function watchNear(element: HTMLElement, report: Report): () => void {
  let end: (() => void) | undefined;
  let hasEnded = false;
  void element
    .closest('ion-content')
    ?.getScrollElement()
    .then((scroller) => {
      if (!hasEnded) {
        const observer = observerOf(scroller);
        reports.set(element, report);
        observer.observe(element);
        end = () => observer.unobserve(element);
      }
    });
  return () => {
    hasEnded = true;
    end?.();
  };
}

function observerOf(scroller: HTMLElement): IntersectionObserver {
  let observer = observers.get(scroller);
  if (!observer) {
    observer = new IntersectionObserver((entries) => entries.forEach((entry) => reports.get(entry.target)?.(entry)), {
      root: scroller,
      rootMargin: '800px',
    });
    observers.set(scroller, observer);
  }
  return observer;
}
