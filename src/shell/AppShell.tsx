import { AppLayout } from './AppLayout'
import { DevTaskProvider } from './devTask/DevTaskProvider'
import { SupportUnreadProvider } from './hub/SupportUnreadProvider'
import { NavigationProvider } from './NavigationProvider'
import { PageHeaderProvider } from './PageHeaderProvider'
import { SidebarCollapseProvider } from './sidebar/SidebarCollapseProvider'
import { SidebarProvider } from './SidebarProvider'

/** The frame around every signed-in screen, and what these screens share. */
export function AppShell() {
  return (
    <SidebarProvider>
      <SidebarCollapseProvider>
        <NavigationProvider>
          <DevTaskProvider>
            <SupportUnreadProvider>
              <PageHeaderProvider>
                <AppLayout />
              </PageHeaderProvider>
            </SupportUnreadProvider>
          </DevTaskProvider>
        </NavigationProvider>
      </SidebarCollapseProvider>
    </SidebarProvider>
  )
}
