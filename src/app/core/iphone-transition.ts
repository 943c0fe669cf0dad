import { type Animation, createAnimation, iosTransitionAnimation } from '@ionic/core/components';

/**
 * Fades the bar of the page that is left. The framework moves only bars right below the page: ours is in a component,
 * and would stand still until the next page has come.
 */
export function iphoneTransition(nav: HTMLElement, pages: Parameters<typeof iosTransitionAnimation>[1]): Animation {
  const transition = iosTransitionAnimation(nav, pages);
  const isBack = pages.direction === 'back';
  const upper = (isBack ? pages.leavingEl : pages.enteringEl)?.querySelector(':scope > app-header');
  if (upper) {
    const [from, to] = isBack ? [1, 0] : [0, 1];
    transition.addAnimation(createAnimation().addElement(upper).fromTo('opacity', from, to).afterClearStyles(['opacity']));
  }
  return transition;
}
