import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { bootstrapApplication } from '@angular/platform-browser';
import { App } from './app/app';
import { isIos } from './app/device/platform';
import { noCacheInterceptor, whiteLabelInterceptor } from './app/core/interceptors';
import { provideIonic } from './app/core/ionic';
import { registerPages } from './app/core/page-table';
import { DashboardPage } from './app/pages/dashboard/dashboard-page';
import { LoginPage } from './app/pages/login/login-page';
import { WelcomePage } from './app/pages/welcome/welcome-page';
import { PAGES } from './app/pages';
import { CHECKS } from './checks';

// One of these pages comes first, and they share most of their code: on a phone line it comes fastest together with the start.
registerPages(PAGES, { DashboardPage, LoginPage, WelcomePage });

bootstrapApplication(App, {
  providers: [
    provideIonic({
      useSetInputAPI: true,
      // Other phones show an arrow alone, which leaves more room for the title.
      backButtonText: isIos() ? 'Voltar' : '',
      swipeBackEnabled: false,
      hardwareBackButton: false,
    }),
    provideHttpClient(withInterceptors([noCacheInterceptor, whiteLabelInterceptor])),
    ...CHECKS,
  ],
}).catch((error) => console.error(error));
