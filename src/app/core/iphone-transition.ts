import { type Animation, createAnimation, iosTransitionAnimation } from '@ionic/core/components';

/**
 * The framework's own transition only moves a bar that lies right below its page: ours, in its component, would stand
 * still over the next page until that has come, and then jump away.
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
